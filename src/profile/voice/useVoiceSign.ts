import { usePage } from '~/navigation/usePage'
import type { PersonalInfo } from '../home/PersonalInfo'
import { onVoiceTap } from './onVoiceTap'
import { useVoiceSignPlayer } from './useVoiceSignPlayer'

/** The voice sign of a home page: its state, and what a tap on it does. */
export function useVoiceSign(detail: PersonalInfo) {
  const { signal } = usePage()
  const length = detail.voice?.length ?? 0
  const [{ playing, remaining }, player] = useVoiceSignPlayer(length)
  const seconds = remaining < 1 ? length : remaining
  return {
    playing,
    /** Seconds left to play; the full length while the voice isn't playing. */
    seconds,
    label: `${playing ? '暂停' : ''}语音签名${seconds < 1 ? '' : ` ${seconds}s`}`,
    toggle: () => void onVoiceTap(detail, player, signal),
  }
}
