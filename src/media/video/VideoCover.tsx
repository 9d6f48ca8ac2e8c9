import type { ReactNode } from 'react'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { VideoFit } from './VideoBox'
import css from './VideoBox.module.css'

interface Props {
  url: string
  /** The address of a picture that is loaded sooner, and shown until the cover is there. */
  firstUrl?: string
  fit?: VideoFit
  /** Whether the film can't be played. */
  failed?: boolean
  showPlayIcon?: boolean
}

/** The picture shown in place of a film. Without a picture the background stays black. */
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
