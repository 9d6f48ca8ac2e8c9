import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { wantsLessMotion } from '../motion/wantsLessMotion'
import css from './TabPager.module.css'

/**
 * The distance from a page at which the pager counts as standing on it, since browsers stop a fraction of a pixel
 * beside it.
 */
const TOLERANCE = 0.02

interface Props {
  /** The functions that draw the pages. A page is drawn when it first comes into sight, and stays. */
  pages: readonly (() => ReactNode)[]
  selected: number
  /** Called when the user has swiped to another page. */
  onSelect: (index: number) => void
}

/** Pages side by side through which the user swipes. A bar of tabs above them shows the same choice. */
export function TabPager({ pages, selected, onSelect }: Props) {
  const area = useRef<HTMLDivElement>(null)
  /**
   * Whether the pager has moved by itself, and the user has not taken it since. It then draws none of the pages that it
   * passes, and selects none: something on a page that is brought into sight meanwhile may push it too far.
   */
  const isOwnMove = useRef(false)
  const take = () => {
    isOwnMove.current = false
  }
  const [seen, setSeen] = useState<readonly number[]>([selected])
  const see = (index: number) => setSeen((seen) => (seen.includes(index) ? seen : [...seen, index]))
  if (!seen.includes(selected)) see(selected)

  /** The position, counted in pages; null while the pager is out of sight. */
  const place = () => {
    const { scrollLeft, clientWidth } = area.current!
    return clientWidth === 0 ? null : scrollLeft / clientWidth
  }

  /** Draws all pages while the pager moves, and otherwise only the selected page. */
  const drawAll = (isMoving: boolean) => {
    area.current!.dataset.moving = String(isMoving)
  }

  const goToSelected = (glides = !wantsLessMotion()) => {
    const at = place()
    if (at === null || Math.abs(at - selected) < TOLERANCE) return
    isOwnMove.current = true
    drawAll(true)
    area.current!.scrollTo({
      left: selected * area.current!.clientWidth,
      behavior: glides ? 'smooth' : 'instant',
    })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the first page stands there from the start
  useLayoutEffect(() => goToSelected(false), [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: it moves when another page is selected
  useEffect(() => goToSelected(), [selected])

  const scrolled = () => {
    drawAll(true)
    const at = place()
    if (at !== null && !isOwnMove.current) for (const index of [Math.floor(at), Math.ceil(at)]) see(index)
  }

  // This may be the end of an earlier movement, after the user has tapped another tab. That doesn't select the old page
  // again.
  const stopped = () => {
    drawAll(false)
    const at = place()
    if (at === null) return
    const index = Math.round(at)
    if (index === selected) return
    if (isOwnMove.current) goToSelected()
    else if (Math.abs(at - index) < TOLERANCE) onSelect(index)
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears of keys that scroll
    <div
      ref={area}
      className={css.pager}
      onScroll={scrolled}
      onScrollEnd={stopped}
      // A finger stops the movement, and may swipe to another page.
      onPointerDown={take}
      onWheel={take}
      onKeyDown={take}
    >
      {pages.map((page, index) => (
        <div key={index} className={css.page} role="tabpanel" inert={index !== selected}>
          {seen.includes(index) && page()}
        </div>
      ))}
    </div>
  )
}
