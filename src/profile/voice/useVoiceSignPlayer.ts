import { useEffect, useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { type VoicePlayback, VoiceSignPlayer } from './VoiceSignPlayer'

/** The player of the view that asks for it, silent when the view ends. */
export function useVoiceSignPlayer(seconds: number): [VoicePlayback, VoiceSignPlayer] {
  const [player] = useState(() => new VoiceSignPlayer())
  useEffect(() => player.setLength(seconds), [player, seconds])
  useEffect(() => () => player.dispose(), [player])
  return [useWatch(player), player]
}
