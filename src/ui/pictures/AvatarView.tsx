import type { ReactNode } from 'react'
import { Icon } from './Icon'
import { NetworkImageView } from './NetworkImageView'

interface Props {
  url: string
  size: number
  /** Radius of the corners; a circle without it. */
  radius?: number
  errorView?: ReactNode
  label?: string
}

/** The portrait of a user. */
export function AvatarView({ url, size, radius, errorView, label }: Props) {
  return (
    <NetworkImageView
      url={url}
      width={size}
      height={size}
      radius={radius ?? '50%'}
      label={label}
      errorView={errorView ?? <DefaultAvatar size={size} />}
    />
  )
}

function DefaultAvatar({ size }: { size: number }) {
  return (
    <span style={{ display: 'grid', placeItems: 'center', background: 'var(--color-picture)' }}>
      <Icon name="person" size={0.6 * size} color="var(--color-icon)" />
    </span>
  )
}
