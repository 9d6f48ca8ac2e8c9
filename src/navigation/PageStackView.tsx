import { memo, type ReactNode, useEffect, useState } from 'react'
import { useWatch } from '~/ui/useWatch'
import { pageStack } from './navigation'
import type { Page } from './Page'
import css from './PageStackView.module.css'
import { CoveredContext, PageContext } from './usePage'

/** As long as the animations of the style sheet. */
const SLIDE_MS = 250

const slideTime = () => (window.matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : SLIDE_MS)

/** Draws all open pages, each from its own location. */
export function PageStackView({ draw }: { draw: (page: Page) => ReactNode }) {
  const { pages, leaving } = useWatch(pageStack)
  const top = pages.at(-1)
  const drawn = pages.filter((page) => page.opened)
  if (leaving) drawn.push(leaving)
  return drawn.map((page) => (
    <PageFrame key={page.key} page={page} draw={draw} covered={page !== top} leaving={page === leaving} />
  ))
}

interface FrameProps {
  page: Page
  draw: (page: Page) => ReactNode
  covered: boolean
  leaving: boolean
}

const PageFrame = memo(function PageFrame({ page, draw, covered, leaving }: FrameProps) {
  const [settled, setSettled] = useState(false)
  const [entering, setEntering] = useState(page.slides)

  // The page stays in sight until the one above has slid over it.
  useEffect(() => {
    if (!covered) return
    const timer = setTimeout(() => (leaving ? pageStack.forget(page) : setSettled(true)), slideTime())
    return () => {
      clearTimeout(timer)
      setSettled(false)
    }
  }, [covered, leaving, page])

  const state = leaving ? css.leaving : covered && settled ? css.hidden : entering ? css.entering : ''
  return (
    <section
      className={`${css.page} ${state}`}
      inert={covered}
      data-page={page.path}
      onAnimationEnd={(event) => event.target === event.currentTarget && setEntering(false)}
    >
      <PageContext value={page}>
        <CoveredContext value={covered}>
          <Drawn page={page} draw={draw} />
        </CoveredContext>
      </PageContext>
    </section>
  )
})

const Drawn = memo(({ page, draw }: Pick<FrameProps, 'page' | 'draw'>) => draw(page))
