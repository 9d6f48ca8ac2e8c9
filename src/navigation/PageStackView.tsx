import { memo, type ReactNode, useEffect, useState } from 'react'
import { codeChanges } from '~/core/Code'
import { EachAlone } from '~/ui/EachAlone'
import { useModalLayer } from '~/ui/LayerHost'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { CoveredContext } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { pageStack } from './navigation'
import type { Page } from './Page'
import css from './PageStackView.module.css'
import { useFocusPlace } from './useFocusPlace'
import { PageContext } from './usePage'

/** The length of a slide; the style sheet has the same. */
const SLIDE_MS = 250

const slideTime = () => (wantsLessMotion() ? 0 : SLIDE_MS)

interface Props {
  draw: (page: Page) => ReactNode
  /** Whether a page can be drawn; false while its code is on its way. */
  isShowable?: (page: Page) => boolean
}

/** Draws all open pages, each from its own location. Until a new page can be shown, the page below stays in sight. */
export function PageStackView({ draw, isShowable = () => true }: Props) {
  const { pages, leaving } = useWatch(pageStack)
  const opened = pages.filter((page) => page.opened)
  const shown = useWatch(codeChanges, () => opened.findLastIndex(isShowable))
  const drawn = opened.slice(0, shown + 1)
  const isFree = useModalLayer() === null
  if (leaving) drawn.push(leaving)
  const frames = drawn.map((page, i) => (
    <PageFrame
      key={page.key}
      page={page}
      draw={draw}
      inert={page !== pages.at(-1)}
      covered={i !== shown}
      onTop={isFree && i === shown && page === pages.at(-1)}
      leaving={page === leaving}
    />
  ))
  return <EachAlone>{frames}</EachAlone>
}

interface FrameProps {
  page: Page
  draw: (page: Page) => ReactNode
  /** Whether the user can't use this page, because another has been opened, even if that one can't be shown yet. */
  inert: boolean
  covered: boolean
  /** Whether the user is on this page: nothing lies over it. */
  onTop: boolean
  leaving: boolean
}

const PageFrame = memo(function PageFrame({ page, draw, inert, covered, onTop, leaving }: FrameProps) {
  const focusPlace = useFocusPlace(onTop)
  const [settled, setSettled] = useState(false)
  const [entering, setEntering] = useState(page.slides)

  // A covered page stays in sight until the new page has slid over it.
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
      {...focusPlace}
      className={`${css.page} ${state}`}
      inert={inert}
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
