import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { VideoFit } from './VideoBox'
import css from './VideoBox.module.css'

interface Props {
  url: string
  fit?: VideoFit
  /** The film cannot be played. */
  failed?: boolean
  showPlayIcon?: boolean
}

/** The picture that stands for a film; without one the ground stays black. */
export const VideoCover = ({ url, fit = 'cover', failed, showPlayIcon }: Props) => (
  <>
    {url.trim() !== '' && (
      <NetworkImageView url={url} height="100%" fit={fit} eager placeholder="" errorView={null} />
    )}
    {failed ? (
      <Icon name="error" size={36} color="var(--white-70)" className={css.sign} />
    ) : (
      showPlayIcon && <Icon name="play" size={44} color="var(--white-70)" className={css.sign} />
    )}
  </>
)
