import { type RefObject, useCallback, useEffect, useRef } from 'react'
import type { PagedListHandle } from '~/ui/lists/PagedListView'

/** So far gone, the header's upper part is no longer drawn. */
const CLOSED = 0.9

/**
 * A header that lies over several lists and moves up with the one shown, by at most `way` pixels. It moves
 * without a redraw of the page.
 */
export function useCollapsingHeader(
  way: number,
  selected: number,
  lists: RefObject<(PagedListHandle | null)[]>,
) {
  const ref = useRef<HTMLElement>(null)
  const offsets = useRef<number[]>([])
  const shown = useRef(selected)

  const place = useCallback(() => {
    const header = ref.current
    const collapsed = String(Math.min(Math.max(offsets.current[shown.current] ?? 0, 0), way))
    // Most scrolling happens below the header, and costs nothing here.
    if (!header || header.style.getPropertyValue('--collapsed') === collapsed) return
    header.style.setProperty('--collapsed', collapsed)
    header.dataset.closed = String(Number(collapsed) > CLOSED * way)
  }, [way])

  useEffect(() => {
    const before = Math.min(offsets.current[shown.current] ?? 0, way)
    // A list that has hardly been scrolled comes to where the header is, so that the header stays.
    if (shown.current !== selected && (offsets.current[selected] ?? 0) <= way) {
      lists.current[selected]?.scrollTo(before)
      offsets.current[selected] = before
    }
    shown.current = selected
    place()
  }, [selected, way, lists, place])

  return {
    ref,
    scrolled(index: number, offset: number) {
      offsets.current[index] = offset
      if (index === shown.current) place()
    },
  }
}
