import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import type { VirtualizerHandle } from 'virtua'
import { type ChatMessage, DISPLAY } from '~/im/models/ChatMessage'

/** So near to its end, the list follows what arrives. */
const NEAR = 80
/** So near to its beginning, it asks for older messages. */
const AHEAD = 600
/** The list glides up by what has arrived; further than this nobody could follow. */
const MAX_GLIDE = 200

/**
 * Keeps a growing list at its newest message for as long as the user is there: through new messages, late
 * pictures and the keyboard. Who reads older messages is left in peace. `rows` begins with null when a card
 * stands above the first message.
 */
export function useNewestInView(rows: readonly (ChatMessage | null)[], loadOlder: () => void) {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useRef<VirtualizerHandle>(null)
  const follows = useRef(true)
  const arriving = useRef(false)
  const height = useRef(0)
  const offset = useRef(0)
  const [hasUnseen, setHasUnseen] = useState(false)

  const first = `${rows[0] === null} ${(rows[0] ?? rows[1])?.localId}`
  const last = rows.at(-1)
  const shown = useRef({ first, last: undefined as string | undefined })

  // Rows that are not measured yet may move the end: `onResize` follows it. The list's own way to an index
  // would go on scrolling for a while, against the finger of who wants to leave.
  const scrollToNewest = useCallback(() => {
    const area = scroller.current
    follows.current = true
    setHasUnseen(false)
    if (area) area.scrollTop = area.scrollHeight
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
    // What the user has just written stands there at once.
    arriving.current = isOpen && !isOwn
    if (follows.current || isOwn) scrollToNewest()
    else setHasUnseen(true)
  }, [first, last?.localId])

  return {
    scroller,
    list,
    hasUnseen,
    scrollToNewest,
    /** Rows have come or gone at the beginning: the rest stays where it is. An empty list has no rest. */
    shift: shown.current.last !== undefined && first !== shown.current.first,
    onScroll() {
      const view = list.current
      if (!view) return
      const isNear = view.scrollSize - view.viewportSize - view.scrollOffset < NEAR
      // The end also moves away by itself, as rows are measured: only a way up leaves it.
      if (isNear || view.scrollOffset < offset.current) follows.current = isNear
      offset.current = view.scrollOffset
      if (isNear) setHasUnseen(false)
      loadIfNear()
    },
    onResize() {
      const view = list.current
      if (!view) return
      const grown = view.scrollSize - height.current
      height.current = view.scrollSize
      // A page may leave room on a high screen: nothing scrolls then that could ask for the next one.
      requestAnimationFrame(loadIfNear)
      if (!follows.current) return
      scrollToNewest()
      if (arriving.current) glide(scroller.current?.firstElementChild, Math.min(grown, MAX_GLIDE))
      arriving.current = false
    },
  }
}

/** The new message is in its place at once; the eye sees the list move there. */
function glide(content: Element | null | undefined, distance: number): void {
  if (!content || distance <= 0 || content.getAnimations().length > 1) return
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
  content.animate([{ transform: `translateY(${distance}px)` }, { transform: 'none' }], {
    duration: 300,
    easing: 'cubic-bezier(0, 0, 0.58, 1)',
    composite: 'add',
  })
}
