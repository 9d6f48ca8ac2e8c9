import { sleep } from '~/core/signals'
import { useGuarded } from '../useGuarded'
import { SECOND_TAP_MS } from '../useMeantTaps'

/**
 * The action of the buttons that remove something from a list. The next entry then moves under the finger: the second
 * tap of a double tap doesn't remove that one too.
 */
export function useRemoval<T>(remove: (item: T) => unknown): (item: T) => Promise<void> {
  const [run] = useGuarded(async (item: T) => {
    await remove(item)
    await sleep(SECOND_TAP_MS)
  })
  return run
}
