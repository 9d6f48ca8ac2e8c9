import { type RefObject, type TouchEvent, useEffect, useRef, type WheelEvent } from 'react'
import type { PagedListState } from './PagedListState'
import type { PagedListSource } from './PagedListView'

/** The distance from the end at which the next page is loaded, in px. */
const LOAD_AHEAD = 200

/**
 * Loads the next page when the user scrolls near the end. While the rows don't fill the view, the next page is loaded
 * without scrolling, but only after a load that brought rows: with a dead network this would never end.
 */
export function useLoadMore<T>(
  scroller: RefObject<HTMLElement | null>,
  list: PagedListSource<T>,
  state: PagedListState<T>,
) {
  const lastTop = useRef(0)
  const touchedAt = useRef(0)
  const rowsBefore = useRef(0)

  /** The request starts after the present frame, since sealing it takes a while. */
  const askNearEnd = () => {
    const area = scroller.current
    if (!area || !list.state.canLoadMore) return
    if (area.scrollHeight - area.clientHeight - area.scrollTop <= LOAD_AHEAD)
      setTimeout(() => list.loadMore())
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, for a list that nobody has loaded yet
  useEffect(() => {
    if (list.state.action === null) void list.load()
  }, [])

  useEffect(() => {
    if (state.isBusy) rowsBefore.current = state.items.length
    const before = state.action === 'loadMore' ? rowsBefore.current : 0
    if (!state.canLoadMore || state.failed || state.items.length <= before) return
    // Two frames have to pass, since new rows are measured one frame after they are first drawn.
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        const area = scroller.current
        if (area && area.clientHeight > 0 && area.scrollHeight <= area.clientHeight) void list.loadMore()
      })
    })
    return () => cancelAnimationFrame(frame)
  }, [state, list, scroller])

  return {
    /** Only scrolling towards the end counts: the list also moves up by itself when the footer disappears. */
    onScroll() {
      const top = scroller.current?.scrollTop ?? 0
      if (top > lastTop.current) askNearEnd()
      lastTop.current = top
    },
    // A list that doesn't fill its view cannot scroll, but the user can turn the mouse wheel over it.
    onWheel(event: WheelEvent) {
      if (event.deltaY > 0) askNearEnd()
    },
    onTouchStart(event: TouchEvent) {
      touchedAt.current = event.touches[0]?.clientY ?? 0
    },
    onTouchEnd(event: TouchEvent) {
      if (touchedAt.current - (event.changedTouches[0]?.clientY ?? 0) > 20) askNearEnd()
    },
  }
}
