import { useLayoutEffect, useMemo } from 'react'
import { usePage } from '~/navigation/usePage'
import { isOhos } from '~/platform/current'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { OhosVideoView, type VideoViewProps } from './OhosVideoView'
import { playerSlot } from './PlayerSlot'
import { StillFilm } from './StillFilm'
import { VideoBox } from './VideoBox'
import { VideoCover } from './VideoCover'

interface Props extends VideoViewProps {
  /** Names the film's place in its page, such as "trend_7"; another key begins anew. */
  slotKey: string
}

/**
 * A film of a list, silent and in a loop. The active one plays in the player that all lists share, the others show
 * their covers. It stops by itself while another page covers its own, and goes on afterwards.
 */
export function VideoView(props: Props) {
  if (wantsLessMotion()) return <StillFilm {...props} />
  return isOhos() ? <OhosVideoView {...props} /> : <SlotVideoView key={props.slotKey} {...props} />
}

function SlotVideoView({ slotKey, url, active, fit = 'contain', externalCover, ...rest }: Props) {
  const { signal: page } = usePage()
  const owner = useMemo(() => ({ page, key: slotKey }), [page, slotKey])
  const playing = useShown() && active && url.trim() !== ''
  // A plain effect would run after the next frame, and the film would begin that much later.
  useLayoutEffect(() => {
    if (!playing) return
    playerSlot.activate(owner, url)
    return () => playerSlot.deactivate(owner)
  }, [owner, playing, url])

  const { player, drawn, failed } = useWatch(playerSlot, (slot) =>
    slot.owner === owner
      ? { player: slot.player, drawn: slot.video.drawn, failed: slot.video.failed }
      : { player: null, drawn: false, failed: false },
  )
  return (
    <VideoBox
      player={player}
      fit={fit}
      covered={failed || (!externalCover && !(active && drawn))}
      cover={<VideoCover url={rest.coverUrl} failed={failed} showPlayIcon={rest.showPlayIcon} />}
      aspectRatio={rest.aspectRatio}
    />
  )
}
