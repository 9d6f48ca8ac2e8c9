import { useEffect, useRef } from 'react'
import { inCallProvider } from '~/core/appState'
import { audioPlayerProvider } from '~/media/story/AudioPlayerNotifier'
import { useActive } from '~/ui/useShown'
import type { PersonalInfo } from '../home/PersonalInfo'
import { canPlayVoice } from './onVoiceTap'

/** Nothing that the user has begun himself is interrupted. */
const mayBegin = () => !inCallProvider.state && audioPlayerProvider().state.playerState !== 'playing'

/** Plays somebody else's voice sign once, as soon as their page is in sight; never over a call or a story. */
export function useVoiceAtOnce({ voice, isSelf }: PersonalInfo, play: () => void): void {
  const active = useActive()
  const heard = useRef('')
  const address = !isSelf && canPlayVoice(voice) ? voice.voiceUrl : ''
  // biome-ignore lint/correctness/useExhaustiveDependencies: `play` is another one each time
  useEffect(() => {
    if (!active || address === '' || heard.current === address) return
    heard.current = address
    if (mayBegin()) play()
  }, [active, address])
}
