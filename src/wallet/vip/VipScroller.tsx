import { type ReactNode, useState } from 'react'
import { NavBar } from '~/ui/controls/NavBar'
import css from './VipScroller.module.css'

/** Scrolled further than this, pale cards lie behind the bar. */
const BAR_OFFSET = 30

/** What a page of the membership shows below its bar, which is clear as long as the dark picture lies behind it. */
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
      <NavBar over light title={hasScrolled && '会员中心'} className={hasScrolled ? css.solid : undefined} />
    </>
  )
}
