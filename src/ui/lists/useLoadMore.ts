import { type RefObject, type TouchEvent, useEffect, useRef, type WheelEvent } from 'react'
import type { PagedListState } from './PagedListState'
import type { PagedListSource } from './PagedListView'

/** The next page is asked for when the end is so many pixels away. */
const LOAD_AHEAD = 200

/**
 * Asks for the next page when the user scrolls near the end. While the rows do not fill the view it asks by
 * itself, but only after a load that brought rows: with a dead network it would ask without end.
 */
export function useLoadMore<T>(
  scroller: RefObject<HTMLElement | null>,
  list: PagedListSource<T>,
  state: PagedListState<T>,
) {
  const lastTop = useRef(0)
  const touchedAt = useRef(0)
  const rowsBefore = useRef(0)

  /** Sealing a request takes a while: the frame that is being drawn goes first. */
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
    if (state.isBusy) rowsBefore.current = state.action === 'loadMore' ? state.items.length : 0
    if (!state.canLoadMore || state.failed || state.items.length <= rowsBefore.current) return
    // New rows are measured one frame after they are first drawn.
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
    // A list that does not fill its view cannot scroll, but the user can try.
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
