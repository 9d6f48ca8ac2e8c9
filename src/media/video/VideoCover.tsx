import type { ReactNode } from 'react'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { VideoFit } from './VideoBox'
import css from './VideoBox.module.css'

interface Props {
  url: string
  /** The address of a picture that is there sooner, and shown until the cover has come. */
  firstUrl?: string
  fit?: VideoFit
  /** The film cannot be played. */
  failed?: boolean
  showPlayIcon?: boolean
}

/** The picture that stands for a film; without one the ground stays black. */
export function VideoCover({ url, firstUrl = '', fit = 'cover', failed, showPlayIcon }: Props) {
  const picture = (address: string, before: ReactNode) =>
    address.trim() === '' ? (
      before
    ) : (
      <NetworkImageView url={address} height="100%" fit={fit} eager placeholder={before} errorView={before} />
    )
  return (
    <>
      {picture(url, picture(firstUrl, null))}
      {failed ? (
        <Icon name="error" size={36} color="var(--white-70)" className={css.sign} />
      ) : (
        showPlayIcon && <Icon name="play" size={44} color="var(--white-70)" className={css.sign} />
      )}
    </>
  )
}
