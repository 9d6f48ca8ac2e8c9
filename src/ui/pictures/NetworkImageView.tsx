import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { normalizeCdnUrl } from '~/net/cdn'
import { wantsLessMotion } from '../motion/wantsLessMotion'
import { AskAgain } from './AskAgain'
import { Icon } from './Icon'
import { isDrawable } from './isDrawable'
import css from './NetworkImageView.module.css'

export type Size = number | string

interface Props {
  /** The picture's address, or its path below the service's picture host. */
  url: string
  /** The size. Without a width it is the parent's, without a height the picture's own. */
  width?: Size
  height?: Size
  fit?: CSSProperties['objectFit']
  radius?: Size
  /** A view for while the picture loads. */
  placeholder?: ReactNode
  /** A view for when the picture cannot be loaded: a sign by default, nothing for null. */
  errorView?: ReactNode
  label?: string
  className?: string
  style?: CSSProperties
  /** Whether the picture is loaded even while it is out of sight. */
  eager?: boolean
  /** Whether the page's other pictures come first on a slow line. */
  last?: boolean
  onLoad?: (picture: HTMLImageElement) => void
  onError?: () => void
}

/**
 * "missing" when there is nothing that could be drawn, "lost" when the picture didn't come. A lost picture that is asked
 * for again keeps its sign until it is there.
 */
type Phase = 'loading' | 'shown' | 'missing' | 'lost' | 'asked again'

/** A picture from the network: keeps its place while it loads, fades in, and shows a sign when it is missing. */
export function NetworkImageView(props: Props) {
  // The key makes React start over for each address: a row that is used again never shows the last picture.
  return <Picture key={props.url} {...props} />
}

function Picture({ url, width, height, fit = 'cover', radius, placeholder, errorView, ...rest }: Props) {
  const address = imageAddress(url)
  const [phase, setPhase] = useState<Phase>(address ? 'loading' : 'missing')
  const image = useRef<HTMLImageElement>(null)
  /** Whether the placeholder has faded away and need not be drawn any more. */
  const [placeholderGone, setPlaceholderGone] = useState(false)

  // A picture that the browser has already loaded is shown at once, without a fade.
  useLayoutEffect(() => {
    if (image.current?.complete && image.current.naturalWidth > 0 && isDrawable(image.current)) {
      setPlaceholderGone(true)
      setPhase('shown')
    }
  }, [])

  const fail = (how: 'missing' | 'lost') => {
    setPhase(how)
    rest.onError?.()
  }

  const isLost = phase === 'lost' || phase === 'asked again'
  const sign = address ? errorView : (placeholder ?? errorView)
  const standIn =
    phase === 'loading' || phase === 'shown' ? (
      placeholder
    ) : sign === undefined ? (
      <BrokenPicture width={width} height={height} />
    ) : (
      sign
    )
  const hasOwnHeight = height === undefined && phase === 'shown'
  return (
    <span
      className={[css.box, hasOwnHeight && css.ownHeight, rest.className].filter(Boolean).join(' ')}
      style={{ width: width ?? '100%', height, borderRadius: radius, ...rest.style }}
    >
      {!(placeholderGone && phase === 'shown') && (
        <span
          className={standIn === undefined ? css.placeholder : css.givenPlaceholder}
          data-shown={phase !== 'shown'}
          onTransitionEnd={() => setPlaceholderGone(phase === 'shown')}
        >
          {standIn}
        </span>
      )}
      {isLost && <AskAgain isAsked={phase === 'asked again'} ask={() => setPhase('asked again')} />}
      {phase !== 'missing' && phase !== 'lost' && (
        <img
          ref={image}
          fetchPriority={rest.last ? 'low' : undefined}
          src={address}
          alt={rest.label ?? ''}
          className={css.picture}
          style={{ objectFit: fit, transition: placeholderGone ? 'none' : undefined }}
          data-shown={phase === 'shown'}
          loading={rest.eager ? 'eager' : 'lazy'}
          decoding="async"
          draggable={false}
          onLoad={({ currentTarget }) => {
            if (!isDrawable(currentTarget)) return fail('missing')
            // Without a fade there is no event for its end.
            if (wantsLessMotion()) setPlaceholderGone(true)
            setPhase('shown')
            rest.onLoad?.(currentTarget)
          }}
          onError={() => fail('lost')}
        />
      )}
    </span>
  )
}

/** The address of a picture. Those of this device are complete already. */
function imageAddress(url: string): string {
  return url.startsWith('blob:') ? url : normalizeCdnUrl(url)
}

function BrokenPicture({ width, height }: { width?: Size; height?: Size }) {
  const size = typeof width === 'number' && typeof height === 'number' ? 0.4 * Math.min(width, height) : 40
  return (
    <span className={css.placeholder}>
      <Icon name="brokenImage" size={size} color="var(--color-icon)" />
    </span>
  )
}
