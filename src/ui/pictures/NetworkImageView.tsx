import { type CSSProperties, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { moments } from '~/core/moments'
import { normalizeCdnUrl } from '~/net/cdn'
import { Icon } from './Icon'
import css from './NetworkImageView.module.css'

export type Size = number | string

interface Props {
  /** An address, or a path below the service's picture host. */
  url: string
  /** A side that is left open takes the parent's width, or the picture's own height. */
  width?: Size
  height?: Size
  fit?: CSSProperties['objectFit']
  radius?: Size
  /** Stands in the picture's place until it has come. */
  placeholder?: ReactNode
  /** Stands there when it cannot be had. */
  errorView?: ReactNode
  label?: string
  className?: string
  style?: CSSProperties
  /** Pictures out of sight wait, unless this is set. */
  eager?: boolean
  onLoad?: (picture: HTMLImageElement) => void
  onError?: () => void
}

type Phase = 'loading' | 'shown' | 'failed'

/** A picture from the network. It holds its place before it comes, fades in, and never breaks the view. */
export function NetworkImageView(props: Props) {
  // A new address begins anew, so that no row of a list shows the picture of another.
  return <Picture key={props.url} {...props} />
}

function Picture({ url, width, height, fit = 'cover', radius, placeholder, errorView, ...rest }: Props) {
  const address = imageAddress(url)
  const [phase, setPhase] = useState<Phase>(address ? 'loading' : 'failed')
  const image = useRef<HTMLImageElement>(null)
  /** Nothing stands in the picture's place any more. */
  const [alone, setAlone] = useState(false)

  // One that the browser already has is there at once, without a fade.
  useLayoutEffect(() => {
    if (image.current?.complete && image.current.naturalWidth > 0) {
      setAlone(true)
      setPhase('shown')
    }
  }, [])

  useEffect(() => {
    if (address && phase === 'failed') return moments.networkBack.add(() => setPhase('loading'))
  }, [address, phase])

  const stand =
    phase === 'failed'
      ? ((address ? errorView : (placeholder ?? errorView)) ?? (
          <BrokenPicture width={width} height={height} />
        ))
      : placeholder
  const free = height === undefined && phase === 'shown'
  return (
    <span
      className={[css.box, free && css.free, rest.className].filter(Boolean).join(' ')}
      style={{ width: width ?? '100%', height, borderRadius: radius, ...rest.style }}
    >
      {!(alone && phase === 'shown') && (
        <span
          className={stand === undefined ? css.stand : css.own}
          data-shown={phase !== 'shown'}
          onTransitionEnd={() => setAlone(phase === 'shown')}
        >
          {stand}
        </span>
      )}
      {address && phase !== 'failed' && (
        <img
          ref={image}
          src={address}
          alt={rest.label ?? ''}
          className={css.picture}
          style={{ objectFit: fit, transition: alone ? 'none' : undefined }}
          data-shown={phase === 'shown'}
          loading={rest.eager ? 'eager' : 'lazy'}
          decoding="async"
          draggable={false}
          onLoad={(event) => {
            setPhase('shown')
            rest.onLoad?.(event.currentTarget)
          }}
          onError={() => {
            setPhase('failed')
            rest.onError?.()
          }}
        />
      )}
    </span>
  )
}

/** Pictures of this device have their whole address already. */
function imageAddress(url: string): string {
  return url.startsWith('blob:') ? url : normalizeCdnUrl(url)
}

function BrokenPicture({ width, height }: { width?: Size; height?: Size }) {
  const size = typeof width === 'number' && typeof height === 'number' ? 0.4 * Math.min(width, height) : 40
  return (
    <span className={css.stand}>
      <Icon name="brokenImage" size={size} color="var(--color-icon)" />
    </span>
  )
}
