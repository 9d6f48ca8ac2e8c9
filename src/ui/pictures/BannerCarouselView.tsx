import { Carousel } from '../motion/Carousel'
import { NetworkImageView } from './NetworkImageView'

interface Props<T> {
  items: readonly T[]
  /** The address of an item's picture. */
  picture: (item: T) => string
  /** The name of an item for users who cannot see its picture. */
  name: (item: T) => string
  onTap: (item: T) => void
  height: number | string
  radius?: number
  turnAfter?: number
  turning?: boolean
}

/** Pictures of advertisements that turn by themselves; a tap opens what they advertise. */
export function BannerCarouselView<T>({
  items,
  picture,
  name,
  onTap,
  height,
  radius = 8,
  ...turns
}: Props<T>) {
  if (items.length === 0) return null
  const slides = items.map((item, index) => (
    <button
      type="button"
      key={index}
      aria-label={name(item)}
      style={{ display: 'block', width: '100%', height: '100%' }}
      onClick={() => onTap(item)}
    >
      <NetworkImageView url={picture(item)} height={height} radius={radius} />
    </button>
  ))
  return (
    <div style={{ height, overflow: 'hidden', borderRadius: radius }}>
      <Carousel {...turns} slides={slides} />
    </div>
  )
}
