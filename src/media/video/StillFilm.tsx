import type { VideoViewProps } from './OhosVideoView'
import { VideoBox } from './VideoBox'
import { VideoCover } from './VideoCover'

type Props = Pick<VideoViewProps, 'coverUrl' | 'firstUrl' | 'aspectRatio' | 'showPlayIcon'>

/** The cover of a film, for users who want less motion: no film plays by itself for them. */
export const StillFilm = ({ coverUrl, firstUrl, aspectRatio, showPlayIcon }: Props) => (
  <VideoBox
    player={null}
    fit="cover"
    covered
    cover={<VideoCover url={coverUrl} firstUrl={firstUrl} showPlayIcon={showPlayIcon} />}
    aspectRatio={aspectRatio}
  />
)
