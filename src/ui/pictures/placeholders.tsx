import type { ReactNode } from 'react'
import { LoadingSpinner } from '../motion/LoadingSpinner'

/** The view of a picture that is loading, in a viewer. */
export function ImageLoadingPlaceholder() {
  return (
    <Place>
      <LoadingSpinner kind="inline" />
    </Place>
  )
}

/** The view of a picture that cannot be loaded, in a viewer. */
export function ImageFailedPlaceholder() {
  return <Place>图片加载失败</Place>
}

function Place({ children }: { children: ReactNode }) {
  return (
    <span
      style={{
        display: 'grid',
        placeItems: 'center',
        width: '100%',
        height: '50cqh',
        margin: 'auto',
        color: 'var(--color-text-light)',
        fontSize: 'var(--text-14)',
      }}
    >
      {children}
    </span>
  )
}
