import type { UseEmblaCarouselType } from 'embla-carousel-react'
import type { UIEvent } from 'react'
import { useFocusByKeys } from '../useFocusByKeys'

/**
 * Turns a carousel to the slide that the user has reached by keys or with a screen reader. The browser would otherwise
 * move the whole row within its area, and leave it askew. The returned listeners belong to the area; the flag says
 * whether the focus has come into it by keys.
 */
export function useSlidesInReach(carousel: UseEmblaCarouselType[1]) {
  const turnTo = (isWanted: (slide: HTMLElement) => boolean) => {
    if (!carousel) return
    const index = carousel.slideNodes().findIndex(isWanted)
    carousel.rootNode().scrollLeft = 0
    if (index >= 0) carousel.scrollTo(index, true)
  }
  const [isFocused, focusListeners] = useFocusByKeys((target) => turnTo((slide) => slide.contains(target)))

  /** Turns to a slide that a screen reader has reached, which leaves the focus where it is. */
  const onScroll = ({ currentTarget }: UIEvent<HTMLElement>) => {
    if (currentTarget.scrollLeft === 0) return
    const area = currentTarget.getBoundingClientRect()
    const middle = area.left + area.width / 2
    turnTo((slide) => {
      const { left, right } = slide.getBoundingClientRect()
      return left <= middle && middle < right
    })
  }
  return [isFocused, { ...focusListeners, onScroll }] as const
}
