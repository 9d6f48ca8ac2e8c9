import { type CSSProperties, type ReactNode, useState } from 'react'
import { AskAgain } from './AskAgain'

/**
 * The address of one of the app's own files, such as "assets/images/common/icon_coin.png"; a complete address stays as
 * it is.
 */
export function assetUrl(name: string): string {
  return /^https?:/.test(name) ? name : import.meta.env.BASE_URL + name
}

interface Props {
  name: string
  width?: number | string
  height?: number | string
  fit?: CSSProperties['objectFit']
  /** The picture's name for screen readers; "" for an ornament. */
  label?: string
  /** A view for as long as the file is missing; nothing by default. */
  fallback?: ReactNode
  className?: string
  style?: CSSProperties
}

/** A picture that belongs to the app. */
export function Asset({ name, width, height, fit, label = '', fallback = null, className, style }: Props) {
  const [missing, setMissing] = useState<{ name: string; isAsked: boolean } | null>(null)
  const isMissing = missing?.name === name
  const isAsked = isMissing && missing.isAsked

  // The element stays in the page without its picture. React would put it back before the text that follows, and that
  // is gone where a browser has translated the page.
  return (
    <>
      {isMissing && fallback}
      {isMissing && <AskAgain isAsked={isAsked} ask={() => setMissing({ name, isAsked: true })} />}
      <img
        src={isMissing && !isAsked ? undefined : assetUrl(name)}
        alt={label}
        className={className}
        style={{ width, height, objectFit: fit, ...style, ...(isMissing && { display: 'none' }) }}
        decoding="async"
        draggable={false}
        onLoad={() => setMissing(null)}
        onError={() => setMissing({ name, isAsked: false })}
      />
    </>
  )
}
