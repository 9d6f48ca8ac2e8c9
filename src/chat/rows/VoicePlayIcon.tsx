import { useEffect, useState } from 'react'
import { voicePlayer } from '~/media/voice/VoiceMessagePlayer'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { beingSpoken } from './beingSpoken'

const FRAME_MS = 300

interface Props {
  /** The local id of the message. */
  id: string
  url: string
  own: boolean
  white: boolean
}

/** An icon of waves that move while the voice at this address is played, or is still to be spoken. */
export function VoicePlayIcon({ id, url, own, white }: Props) {
  const isAwaited = useWatch(beingSpoken, (ids) => ids.includes(id))
  const isHeard = useWatch(voicePlayer.playingUrl, (playing) => playing !== null && playing === url)
  const isPlaying = isAwaited || isHeard
  const [frame, setFrame] = useState(1)
  useEffect(() => {
    if (!isPlaying) return
    setFrame(1)
    const timer = setInterval(() => setFrame((last) => (last % 3) + 1), FRAME_MS)
    return () => clearInterval(timer)
  }, [isPlaying])
  const kind = `${own ? 'mine' : 'other'}${white ? '_white' : ''}`
  return (
    <Asset
      name={`assets/images/message/anim_voice_${kind}_${isPlaying ? frame : 3}.png`}
      width={16}
      height={16}
      label={isPlaying ? '正在播放' : '语音'}
    />
  )
}
