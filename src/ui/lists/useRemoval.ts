import { useRef } from 'react'
import { SECOND_TAP_MS } from '../useMeantTaps'

/**
 * The action of the buttons that remove something from a list. The next entry then moves under the finger: the second
 * tap of a double tap doesn't remove that one too. Until something has moved, each button counts.
 */
export function useRemoval<T>(remove: (item: T) => unknown): (item: T) => Promise<void> {
  const movedAt = useRef(Number.NEGATIVE_INFINITY)
  return async (item) => {
    if (performance.now() - movedAt.current < SECOND_TAP_MS) return
    await remove(item)
    movedAt.current = performance.now()
  }
}
