import { useEffect, useState } from 'react'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { type VoicePlayback, VoiceSignPlayer } from './VoiceSignPlayer'

/**
 * Gives a player for one voice sign, and its state. The player pauses when another page covers the calling view, and
 * stops when the view is removed.
 */
export function useVoiceSignPlayer(seconds: number): [VoicePlayback, VoiceSignPlayer] {
  const [player] = useState(() => new VoiceSignPlayer())
  const active = useActive()
  useEffect(() => player.setLength(seconds), [player, seconds])
  useEffect(() => {
    if (!active) player.pause()
  }, [player, active])
  useEffect(() => () => player.dispose(), [player])
  return [useWatch(player), player]
}
