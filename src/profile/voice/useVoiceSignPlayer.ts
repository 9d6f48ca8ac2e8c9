import { useEffect, useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { type VoicePlayback, VoiceSignPlayer } from './VoiceSignPlayer'

/** Gives a player for one voice sign, and its state. The player stops when the calling view is removed. */
export function useVoiceSignPlayer(seconds: number): [VoicePlayback, VoiceSignPlayer] {
  const [player] = useState(() => new VoiceSignPlayer())
  useEffect(() => player.setLength(seconds), [player, seconds])
  useEffect(() => () => player.dispose(), [player])
  return [useWatch(player), player]
}
