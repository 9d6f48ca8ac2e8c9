import { type ReactNode, useEffect, useRef, useState } from 'react'
import { wantsLessMotion } from '../motion/wantsLessMotion'
import css from './TabPager.module.css'

/** Browsers stop a fraction of a pixel beside a page. */
const TOLERANCE = 0.02

interface Props {
  /** Each page is made when it first comes into sight, and stays. */
  pages: readonly (() => ReactNode)[]
  selected: number
  /** The user has swiped to another page. */
  onSelect: (index: number) => void
}

/** Pages side by side that the user swipes through; goes with a bar of tabs. */
export function TabPager({ pages, selected, onSelect }: Props) {
  const area = useRef<HTMLDivElement>(null)
  /** True while the pager moves by itself: it then creates no pages that it passes, and asks for none of them. */
  const moving = useRef(false)
  const [seen, setSeen] = useState<readonly number[]>([selected])
  const see = (index: number) => setSeen((seen) => (seen.includes(index) ? seen : [...seen, index]))
  if (!seen.includes(selected)) see(selected)

  /** In pages; null while the pager is out of sight. */
  const place = () => {
    const { scrollLeft, clientWidth } = area.current!
    return clientWidth === 0 ? null : scrollLeft / clientWidth
  }

  /** The pages beside the selected one are drawn only while the pager moves. */
  const drawAll = (isMoving: boolean) => {
    area.current!.dataset.moving = String(isMoving)
  }

  const goToSelected = () => {
    const at = place()
    if (at === null || Math.abs(at - selected) < TOLERANCE) return
    moving.current = true
    drawAll(true)
    area.current!.scrollTo({
      left: selected * area.current!.clientWidth,
      behavior: wantsLessMotion() ? 'instant' : 'smooth',
    })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: it moves when another page is selected
  useEffect(goToSelected, [selected])

  const scrolled = () => {
    drawAll(true)
    const at = place()
    if (at !== null && !moving.current) for (const index of [Math.floor(at), Math.ceil(at)]) see(index)
  }

  // The end of an earlier movement may be told after another tab has been tapped: that is no swipe back.
  const stopped = () => {
    drawAll(false)
    const at = place()
    if (at === null) return
    const index = Math.round(at)
    if (index === selected) moving.current = false
    else if (moving.current) goToSelected()
    else if (Math.abs(at - index) < TOLERANCE) onSelect(index)
  }

  return (
    <div
      ref={area}
      className={css.pager}
      onScroll={scrolled}
      onScrollEnd={stopped}
      // A finger stops the movement, and may swipe elsewhere.
      onPointerDown={() => {
        moving.current = false
      }}
    >
      {pages.map((page, index) => (
        <div key={index} className={css.page} role="tabpanel" inert={index !== selected}>
          {seen.includes(index) && page()}
        </div>
      ))}
    </div>
  )
}
