import type { ReactNode } from 'react'
import { LoadingSpinner } from '../motion/LoadingSpinner'

/** Stands in a viewer until its picture has come. */
export function ImageLoadingPlaceholder() {
  return (
    <Place>
      <LoadingSpinner kind="inline" />
    </Place>
  )
}

/** Stands there when it cannot be had. */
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
        fontSize: 14,
      }}
    >
      {children}
    </span>
  )
}
