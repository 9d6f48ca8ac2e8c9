import { type ReactNode, useState } from 'react'
import { NavBar } from '~/ui/controls/NavBar'
import css from './VipScroller.module.css'

/** From this scroll distance on, in px, pale cards lie behind the bar. */
const BAR_OFFSET = 30

/** The scrolling part of a membership page, and the bar above, which is clear while a dark picture lies behind it. */
export function VipScroller({ className, children }: { className?: string; children: ReactNode }) {
  const [hasScrolled, setScrolled] = useState(false)
  return (
    <>
      <div
        className={className}
        onScroll={({ currentTarget }) => setScrolled(currentTarget.scrollTop > BAR_OFFSET)}
      >
        {children}
      </div>
      <NavBar
        over
        light
        title={hasScrolled && '会员中心'}
        name="会员中心"
        className={hasScrolled ? css.solid : undefined}
      />
    </>
  )
}
