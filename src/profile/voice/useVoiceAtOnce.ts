import { useEffect, useRef } from 'react'
import { inCallProvider } from '~/core/appState'
import { useActive } from '~/navigation/usePage'
import type { PersonalInfo } from '../home/PersonalInfo'
import { canPlayVoice } from './onVoiceTap'

/** Plays somebody else's voice sign once, as soon as his page is in sight; never during a call. */
export function useVoiceAtOnce({ voice, isSelf }: PersonalInfo, play: () => void): void {
  const active = useActive()
  const heard = useRef('')
  const address = !isSelf && canPlayVoice(voice) ? voice.voiceUrl : ''
  // biome-ignore lint/correctness/useExhaustiveDependencies: `play` is another one each time
  useEffect(() => {
    if (!active || address === '' || heard.current === address) return
    heard.current = address
    if (!inCallProvider.state) play()
  }, [active, address])
}
