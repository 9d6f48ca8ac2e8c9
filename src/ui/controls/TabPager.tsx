import { type ReactNode, useEffect, useRef, useState } from 'react'
import { wantsLessMotion } from '../motion/wantsLessMotion'
import css from './TabPager.module.css'

const SETTLED_MS = 80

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
  const settle = useRef(0)
  /** True while the pager moves by itself; it then does not create the pages that it passes. */
  const moving = useRef(false)
  const [seen, setSeen] = useState<readonly number[]>([selected])
  const see = (index: number) => setSeen((seen) => (seen.includes(index) ? seen : [...seen, index]))
  if (!seen.includes(selected)) see(selected)

  useEffect(() => {
    const { current } = area
    if (!current || Math.abs(current.scrollLeft - selected * current.clientWidth) < 1) return
    moving.current = true
    current.scrollTo({
      left: selected * current.clientWidth,
      behavior: wantsLessMotion() ? 'instant' : 'smooth',
    })
  }, [selected])
  useEffect(() => () => clearTimeout(settle.current), [])

  const scrolled = () => {
    const { scrollLeft, clientWidth } = area.current!
    if (clientWidth === 0) return
    const place = scrollLeft / clientWidth
    if (!moving.current) for (const index of [Math.floor(place), Math.ceil(place)]) see(index)
    clearTimeout(settle.current)
    settle.current = window.setTimeout(() => {
      moving.current = false
      if (Math.abs(place - Math.round(place)) < 0.02 && Math.round(place) !== selected) {
        onSelect(Math.round(place))
      }
    }, SETTLED_MS)
  }

  return (
    <div ref={area} className={css.pager} onScroll={scrolled}>
      {pages.map((page, index) => (
        <div key={index} className={css.page} role="tabpanel" inert={index !== selected}>
          {seen.includes(index) && page()}
        </div>
      ))}
    </div>
  )
}
