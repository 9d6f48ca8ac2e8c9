import { useEffect, useLayoutEffect, useMemo } from 'react'
import { usePage } from '~/navigation/usePage'
import { isOhos } from '~/platform/current'
import { NO_VIDEO } from '~/platform/video'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { OhosVideoView, type VideoViewProps } from './OhosVideoView'
import { playerSlot } from './PlayerSlot'
import { StillFilm } from './StillFilm'
import { useLeftAlone } from './useLeftAlone'
import { VideoBox } from './VideoBox'
import { VideoCover } from './VideoCover'

interface Props extends VideoViewProps {
  /** Names the film's place in its page, such as "trend_7". A new key starts the view anew. */
  slotKey: string
}

/**
 * A film in a list, silent and in a loop. Only the active film plays, in the player that all lists share; the others
 * show their covers. The film pauses while another page covers its page, and while the phone is left alone.
 */
export function VideoView(props: Props) {
  if (wantsLessMotion()) return <StillFilm {...props} />
  return isOhos() ? <OhosVideoView {...props} /> : <SlotVideoView key={props.slotKey} {...props} />
}

function SlotVideoView({ slotKey, url, active, fit = 'contain', externalCover, ...rest }: Props) {
  const { signal: page } = usePage()
  const owner = useMemo(() => ({ page, key: slotKey }), [page, slotKey])
  const playing = useShown() && active && url.trim() !== ''
  // With `useEffect` the film would begin a frame later.
  useLayoutEffect(() => {
    if (!playing) return
    playerSlot.activate(owner, url)
    return () => playerSlot.deactivate(owner)
  }, [owner, playing, url])

  const { player, drawn, failed, duration } = useWatch(playerSlot, (slot) => {
    const { drawn, failed, duration } = slot.owner === owner ? slot.video : NO_VIDEO
    return { player: slot.owner === owner ? slot.player : null, drawn, failed, duration }
  })
  const isLeftAlone = useLeftAlone(duration)
  useEffect(() => playerSlot.rest(owner, isLeftAlone), [owner, isLeftAlone])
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
