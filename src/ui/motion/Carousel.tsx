import useEmblaCarousel, { type UseEmblaCarouselType } from 'embla-carousel-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useResting } from '../useResting'
import { useInSight, useShown } from '../useShown'
import css from './Carousel.module.css'
import { usePainted } from './usePainted'
import { useSlidesInReach } from './useSlidesInReach'
import { wantsLessMotion } from './wantsLessMotion'

interface Props {
  slides: readonly ReactNode[]
  /**
   * The time after which the carousel turns by itself, in ms. It doesn't turn while nobody sees it or the user holds
   * it, nor for users who want less motion, and rests once all slides have come by since the last touch.
   */
  turnAfter?: number
  /** Whether the carousel may turn by itself; false while a film is playing, for example. */
  turning?: boolean
  onShow?: (index: number) => void
  /** The number of the slide that is shown first. */
  start?: number
  className?: string
}

/** Ends a turn that nobody can see any longer; the library would go on for two seconds more. */
function endTurn(carousel: NonNullable<UseEmblaCarouselType[1]>): void {
  const { target, location, scrollBody } = carousel.internalEngine()
  // biome-ignore lint/correctness/useHookAtTopLevel: a method of the library, no hook
  if (Math.abs(target.get() - location.get()) < 0.5) scrollBody.useDuration(0)
}

/** Slides side by side, as wide as the carousel. Behind the last slide comes the first. */
export function Carousel({ slides, turnAfter = 3000, turning = true, onShow, start = 0, className }: Props) {
  const many = slides.length > 1
  // The carousel can be turned only after the page was drawn: measuring all slides takes longer than drawing the first.
  const canTurn = (usePainted() || start > 0) && many
  const [area, carousel] = useEmblaCarousel({ loop: many, watchDrag: many, duration: 26, startIndex: start })
  const [shown, setShown] = useState(start)
  const [held, setHeld] = useState(false)
  const place = useRef<HTMLDivElement>(null)
  const inSight = useInSight(place)
  const [isFocused, reachListeners] = useSlidesInReach(carousel)
  const isResting = useResting(slides.length * turnAfter)
  const turns = useShown() && inSight && turning && many && !held && !isFocused && !isResting

  useEffect(() => area(canTurn ? place.current : null), [area, canTurn])

  useEffect(() => {
    if (!carousel) return
    const select = () => setShown(carousel.selectedScrollSnap())
    const hold = () => setHeld(true)
    const release = () => setHeld(false)
    carousel.on('select', select).on('reInit', select).on('pointerDown', hold).on('pointerUp', release)
    carousel.on('scroll', endTurn)
    return () => {
      carousel.off('select', select).off('reInit', select).off('pointerDown', hold).off('pointerUp', release)
      carousel.off('scroll', endTurn)
    }
  }, [carousel])

  useEffect(() => onShow?.(shown), [shown, onShow])

  // `shown` is listed so that the time starts again when the user has turned to another slide.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (!carousel || !turns || wantsLessMotion()) return
    const timer = setTimeout(() => carousel.scrollNext(), turnAfter)
    return () => clearTimeout(timer)
  }, [carousel, turns, turnAfter, shown])

  return (
    <div ref={place} className={`${css.area} ${className ?? ''}`} {...reachListeners}>
      <div className={css.row}>
        {slides.map((slide, index) => (
          <div key={index} className={css.slide}>
            {slide}
          </div>
        ))}
      </div>
    </div>
  )
}
