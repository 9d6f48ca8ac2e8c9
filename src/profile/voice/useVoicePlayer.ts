import { useEffect, useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { type VoicePlayback, VoicePlayer } from './VoicePlayer'

/** The player of the view that asks for it, silent when the view ends. */
export function useVoicePlayer(seconds: number): [VoicePlayback, VoicePlayer] {
  const [player] = useState(() => new VoicePlayer())
  useEffect(() => player.setLength(seconds), [player, seconds])
  useEffect(() => () => player.dispose(), [player])
  return [useWatch(player), player]
}
