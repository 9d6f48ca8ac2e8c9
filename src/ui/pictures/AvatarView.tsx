import type { ReactNode } from 'react'
import { Icon } from './Icon'
import { NetworkImageView } from './NetworkImageView'

interface Props {
  url: string
  size: number
  errorView?: ReactNode
  label?: string
}

/** The round picture of a user. */
export function AvatarView({ url, size, errorView, label }: Props) {
  return (
    <NetworkImageView
      url={url}
      width={size}
      height={size}
      radius="50%"
      label={label}
      errorView={errorView ?? <DefaultAvatar size={size} />}
    />
  )
}

function DefaultAvatar({ size }: { size: number }) {
  return (
    <span style={{ display: 'grid', placeItems: 'center', background: '#E0E0E0' }}>
      <Icon name="person" size={0.6 * size} color="#9E9E9E" />
    </span>
  )
}
