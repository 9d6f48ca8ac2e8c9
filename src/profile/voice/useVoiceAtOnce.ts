import { useEffect, useRef } from 'react'
import { inCallProvider } from '~/core/appState'
import { audioPlayerProvider } from '~/media/story/AudioPlayerNotifier'
import { useActive } from '~/ui/useShown'
import type { PersonalInfo } from '../home/PersonalInfo'
import { canPlayVoice } from './onVoiceTap'

/** Whether a voice may start by itself: not during a call, nor over a story that the user is listening to. */
const mayBegin = () => !inCallProvider.state && audioPlayerProvider().state.playerState !== 'playing'

/** Plays another person's voice sign once, as soon as their page is in sight; never over a call or a story. */
export function useVoiceAtOnce({ voice, isSelf }: PersonalInfo, play: () => void): void {
  const active = useActive()
  const heard = useRef('')
  const address = !isSelf && canPlayVoice(voice) ? voice.voiceUrl : ''
  // biome-ignore lint/correctness/useExhaustiveDependencies: `play` is a new function at each render
  useEffect(() => {
    if (!active || address === '' || heard.current === address) return
    heard.current = address
    if (mayBegin()) play()
  }, [active, address])
}
