import { type CSSProperties, type ReactNode, useEffect, useState } from 'react'
import { moments } from '~/core/moments'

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
  /** A view for when the file is missing; nothing by default. */
  fallback?: ReactNode
  className?: string
  style?: CSSProperties
}

/** A picture that belongs to the app. */
export function Asset({ name, width, height, fit, label = '', fallback = null, className, style }: Props) {
  const [missing, setMissing] = useState<string | null>(null)
  const isMissing = missing === name

  // The file may have failed to load only because the network was gone.
  useEffect(() => {
    if (isMissing) return moments.networkBack.add(() => setMissing(null))
  }, [isMissing])

  // The element stays in the page without its picture. React would put it back before the text that follows, and that
  // is gone where a browser has translated the page.
  return (
    <>
      {isMissing && fallback}
      <img
        src={isMissing ? undefined : assetUrl(name)}
        alt={label}
        className={className}
        style={{ width, height, objectFit: fit, ...style, ...(isMissing && { display: 'none' }) }}
        decoding="async"
        draggable={false}
        onError={() => setMissing(name)}
      />
    </>
  )
}
