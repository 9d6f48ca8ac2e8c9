import { useRef } from 'react'
import { isOhos } from '~/platform/current'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { useInSight, useShown } from '~/ui/useShown'
import { OhosVideoView, type VideoViewProps } from './OhosVideoView'
import { StillFilm } from './StillFilm'
import { useLinger } from './useLinger'
import { usePlaying, useVideoPlayer } from './useVideoPlayer'
import { VideoBox } from './VideoBox'
import { VideoCover } from './VideoCover'

/** How long the player is kept after the film has gone out of sight. */
const KEEP_MS = 2000

type Props = Pick<VideoViewProps, 'url' | 'coverUrl' | 'firstUrl' | 'active'>

/** The film among the pictures of a home page. Loaded once a part of it is in sight; plays while it is active. */
export function HeaderVideoView(props: Props) {
  if (wantsLessMotion()) return <StillFilm {...props} showPlayIcon />
  return isOhos() ? <OhosVideoView {...props} fit="cover" /> : <OwnVideoView {...props} />
}

function OwnVideoView({ url, coverUrl, firstUrl, active }: Props) {
  const place = useRef<HTMLSpanElement>(null)
  const inSight = useInSight(place)
  const shown = useShown() && inSight
  const needed = useLinger(shown, KEEP_MS)
  const [player, film] = useVideoPlayer({ url, muted: true, needed })
  usePlaying(player, shown && active, film)
  return (
    <VideoBox
      ref={place}
      player={player}
      fit="cover"
      covered={film.failed || !active || !film.drawn}
      cover={<VideoCover url={coverUrl} firstUrl={firstUrl} failed={film.failed} />}
    />
  )
}
