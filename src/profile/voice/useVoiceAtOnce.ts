import { useEffect, useRef } from 'react'
import { inCallProvider } from '~/core/appState'
import { audioPlayerProvider } from '~/media/story/AudioPlayerNotifier'
import { voicePlayer } from '~/media/voice/VoiceMessagePlayer'
import { useActive } from '~/ui/useShown'
import type { PersonalInfo } from '../home/PersonalInfo'
import { canPlayVoice } from './onVoiceTap'

/**
 * Whether a voice may start by itself: not during a call, nor over a story or voice message that the user has started,
 * even if a slow line lets nothing be heard of it yet.
 */
function mayBegin(): boolean {
  const { playerState, loading } = audioPlayerProvider().state
  const hasStory = loading || playerState === 'playing'
  return !inCallProvider.state && !hasStory && voicePlayer.playingUrl.state === null
}

/** Plays another person's voice sign once, as soon as their page is in sight; never over something else that they hear. */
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
