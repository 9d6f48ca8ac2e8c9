import { type MouseEvent, memo, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { codeChanges } from '~/core/Code'
import hidden from '~/ui/Covered.module.css'
import { EachAlone } from '~/ui/EachAlone'
import { useModalLayer } from '~/ui/LayerHost'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { SECOND_TAP_MS } from '~/ui/useMeantTaps'
import { CoveredContext } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { pageStack } from './navigation'
import type { Page } from './Page'
import css from './PageStackView.module.css'
import { useFocusPlace } from './useFocusPlace'
import { PageContext } from './usePage'

/** The length of a slide; the style sheet has the same. */
const SLIDE_MS = 250

/** Only the way back takes the second tap of a double tap on a page that has just come, for those who go back twice. */
const goesBack = (tapped: EventTarget) =>
  tapped instanceof Element && tapped.closest('[aria-label="返回"]') !== null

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
  const hasDrawn = useRef(false)
  const frames = drawn.map((page, i) => (
    <PageFrame
      key={page.key}
      page={page}
      draw={draw}
      inert={page !== pages.at(-1)}
      covered={i !== shown}
      onTop={isFree && i === shown && page === pages.at(-1)}
      leaving={page === leaving}
      hasDrawn={hasDrawn}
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
  /** Whether any page has been drawn before. */
  hasDrawn: { current: boolean }
}

const PageFrame = memo(function PageFrame({ hasDrawn, ...props }: FrameProps) {
  const { page, draw, inert, covered, onTop, leaving } = props
  const focusPlace = useFocusPlace(onTop)
  const [settled, setSettled] = useState(false)
  const [entering, setEntering] = useState(page.slides)
  // The first page takes taps at once: the launch picture has stood in its place.
  const [isNew, setNew] = useState(hasDrawn.current)
  const shownAt = useRef(Number.NEGATIVE_INFINITY)

  // A covered page stays in sight until the new page has slid over it.
  useEffect(() => {
    if (!covered) return
    const timer = setTimeout(() => (leaving ? pageStack.forget(page) : setSettled(true)), slideTime())
    return () => {
      clearTimeout(timer)
      setSettled(false)
      setNew(true)
    }
  }, [covered, leaving, page])
  useLayoutEffect(() => {
    hasDrawn.current = true
    if (!isNew) return
    shownAt.current = performance.now()
    const timer = setTimeout(() => setNew(false), SECOND_TAP_MS)
    return () => clearTimeout(timer)
  }, [isNew, hasDrawn])
  const onClickCapture = (event: MouseEvent<HTMLElement>) => {
    // A slow phone hands over a tap when the page has long been there, so the time of the tap itself counts. Keys and
    // screen readers click without one; their detail is 0.
    const isLater = event.detail === 0 || event.timeStamp - shownAt.current >= SECOND_TAP_MS
    if (isLater || goesBack(event.target)) return focusPlace.onClickCapture(event)
    event.stopPropagation()
    event.preventDefault()
  }

  const state = leaving ? css.leaving : covered && settled ? hidden.covered : entering ? css.entering : ''
  return (
    <section
      {...focusPlace}
      className={`${css.page} ${state}`}
      data-new={isNew || undefined}
      onClickCapture={onClickCapture}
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
