import { type RefObject, useCallback, useEffect, useRef } from 'react'
import type { PagedListHandle } from '~/ui/lists/PagedListView'

/** Once the header has moved up by this share of the distance, its upper part disappears. */
const CLOSED = 0.9

/**
 * Moves a header over several lists up with the list that is shown, by at most `distance` pixels. The header moves
 * through a CSS variable, so that scrolling does not redraw the page.
 */
export function useCollapsingHeader(
  distance: number,
  selected: number,
  lists: RefObject<(PagedListHandle | null)[]>,
) {
  const ref = useRef<HTMLElement>(null)
  const offsets = useRef<number[]>([])
  const shown = useRef(selected)

  const place = useCallback(() => {
    const header = ref.current
    const collapsed = String(Math.min(Math.max(offsets.current[shown.current] ?? 0, 0), distance))
    // Once the list is further down, the header no longer moves.
    if (!header || header.style.getPropertyValue('--collapsed') === collapsed) return
    header.style.setProperty('--collapsed', collapsed)
    header.dataset.closed = String(Number(collapsed) > CLOSED * distance)
  }, [distance])

  useEffect(() => {
    const before = Math.min(offsets.current[shown.current] ?? 0, distance)
    // The header keeps its place when another list is shown: a list that is still near its top scrolls to match it.
    if (shown.current !== selected && (offsets.current[selected] ?? 0) <= distance) {
      offsets.current[selected] = lists.current[selected]?.scrollTo(before) ?? 0
    }
    shown.current = selected
    place()
  }, [selected, distance, lists, place])

  return {
    ref,
    scrolled(index: number, offset: number) {
      offsets.current[index] = offset
      if (index === shown.current) place()
    },
  }
}
