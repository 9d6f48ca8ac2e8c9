import type { ReactNode } from 'react'
import css from './AvatarView.module.css'
import { Icon } from './Icon'
import { NetworkImageView } from './NetworkImageView'

interface Props {
  url: string
  size: number
  /** The radius of the corners; without it the portrait is a circle. */
  radius?: number
  errorView?: ReactNode
  label?: string
  /** The address of a picture around the portrait; "" for none. */
  frame?: string
}

/** The size of a frame, as a multiple of the portrait's. */
const FRAME = 1.65

/** The portrait of a user. */
export function AvatarView({ url, size, radius, errorView, label, frame }: Props) {
  const portrait = (
    <NetworkImageView
      url={url}
      width={size}
      height={size}
      radius={radius ?? '50%'}
      label={label}
      errorView={errorView ?? <DefaultAvatar size={size} />}
    />
  )
  if (!frame) return portrait
  return (
    <span className={css.framed}>
      {portrait}
      <NetworkImageView
        url={frame}
        width={FRAME * size}
        height={FRAME * size}
        fit="contain"
        placeholder={null}
        errorView={null}
        className={css.frame}
      />
    </span>
  )
}

function DefaultAvatar({ size }: { size: number }) {
  return (
    <span style={{ display: 'grid', placeItems: 'center', background: 'var(--color-picture)' }}>
      <Icon name="person" size={0.6 * size} color="var(--color-icon)" />
    </span>
  )
}
