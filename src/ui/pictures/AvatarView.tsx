import type { ReactNode } from 'react'
import css from './AvatarView.module.css'
import { Icon } from './Icon'
import { NetworkImageView } from './NetworkImageView'

interface Props {
  url: string
  size: number
  /** Radius of the corners; a circle without it. */
  radius?: number
  errorView?: ReactNode
  label?: string
  /** A picture that is laid around the portrait; empty for none. */
  frame?: string
}

/** How much larger a frame is than what it holds. */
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
