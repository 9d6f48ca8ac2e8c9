import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import type { VirtualizerHandle } from 'virtua'
import { type ChatMessage, DISPLAY } from '~/im/models/ChatMessage'
import { whenLifted } from '~/ui/helpers/whenLifted'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'

/** The distance from the end of the last row, in pixels, within which the list scrolls along with new messages. */
const NEAR = 40
/** The distance from the beginning, in pixels, at which older messages are loaded. */
const AHEAD = 600
/** The most pixels over which the list moves smoothly when a message arrives. */
const MAX_GLIDE = 200

/**
 * Keeps a list at its newest message while messages arrive, pictures load and the keyboard opens. It does not
 * move while the user reads older messages. `rows` begins with null when a card stands above the first message.
 */
export function useNewestInView(rows: readonly (ChatMessage | null)[], loadOlder: () => void) {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useRef<VirtualizerHandle>(null)
  const follows = useRef(true)
  const arriving = useRef(false)
  const height = useRef(0)
  const offset = useRef(0)
  const viewport = useRef(0)
  const isHeld = useRef(false)
  const [hasUnseen, setHasUnseen] = useState(false)

  const first = `${rows[0] === null} ${(rows[0] ?? rows[1])?.localId}`
  const last = rows.at(-1)
  const shown = useRef({ first, last: undefined as string | undefined })

  // Rows that are measured later may move the end, after which `onResize` scrolls again. The list's own `scrollToIndex`
  // keeps scrolling for a while, and would fight a user who scrolls away.
  const scrollToNewest = useCallback(() => {
    const area = scroller.current
    follows.current = true
    setHasUnseen(false)
    if (!area) return
    area.scrollTop = area.scrollHeight
    // The end may lie higher than before, where rows turn out to be lower than expected: the user hasn't scrolled up.
    offset.current = area.scrollTop
  }, [])

  const loadIfNear = () => {
    const view = list.current
    if (view && view.viewportSize > 0 && view.scrollOffset < AHEAD) loadOlder()
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: a message that only changes is no new one
  useLayoutEffect(() => {
    const isOpen = shown.current.last !== undefined
    const isNew = last?.localId !== shown.current.last
    shown.current = { first, last: last?.localId }
    if (!last || !isNew) return
    const isOwn = last.displayKind === DISPLAY.own
    // A message that the user has just written appears at once, without the movement.
    arriving.current = isOpen && !isOwn
    if (follows.current || isOwn) scrollToNewest()
    else setHasUnseen(true)
  }, [first, last?.localId])

  const onScroll = () => {
    const view = list.current
    const area = scroller.current
    if (!view || !area) return
    const { scrollTop, clientHeight } = area
    // While the list glides, `scrollHeight` reaches below its end.
    const isNear = view.scrollSize - clientHeight - scrollTop < NEAR
    // The end also moves away when rows are measured. Only by scrolling up the user leaves it. The browser scrolls up
    // too, when a panel below the list closes, and says so before `onResize` is called.
    const isByUser = scrollTop < offset.current && clientHeight === viewport.current
    // A finger leaves at once: each new message would pull it back before it is far enough away.
    if (isNear || isByUser) follows.current = isNear && !(isByUser && isHeld.current)
    offset.current = scrollTop
    if (isNear) setHasUnseen(false)
    loadIfNear()
  }

  return {
    scroller,
    list,
    hasUnseen,
    scrollToNewest,
    /** Whether rows were added or removed at the beginning: the others must then stay where they are on the screen. */
    shift: shown.current.last !== undefined && first !== shown.current.first,
    onScroll,
    /** A finger comes to lie on something in the list. When it is lifted near the end, the list follows again. */
    hold(touched: EventTarget) {
      isHeld.current = true
      whenLifted(touched, () => {
        isHeld.current = false
        onScroll()
      })
    },
    onResize() {
      const view = list.current
      const area = scroller.current
      if (!view || !area) return
      viewport.current = area.clientHeight
      const grown = view.scrollSize - height.current
      height.current = view.scrollSize
      // When a page of messages does not fill a tall screen, there is no scrolling that could load the next page.
      requestAnimationFrame(loadIfNear)
      if (!follows.current) return
      scrollToNewest()
      if (arriving.current) glide(area.firstElementChild, Math.min(grown, MAX_GLIDE))
      arriving.current = false
    },
  }
}

/**
 * Lets the list move up to a new message. The message is already in its place; the animation begins with the whole list
 * lower.
 */
function glide(content: Element | null, distance: number): void {
  if (!content || distance <= 0 || content.getAnimations().length > 1) return
  if (wantsLessMotion()) return
  content.animate([{ transform: `translateY(${distance}px)` }, { transform: 'none' }], {
    duration: 300,
    easing: 'cubic-bezier(0, 0, 0.58, 1)',
    composite: 'add',
  })
}
