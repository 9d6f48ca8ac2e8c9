import { AsyncNotifier } from '~/core/AsyncNotifier'
import { moments } from '~/core/moments'
import { log } from '~/platform/log'

/** Something that a share sheet loads; a failure stands in the log under the given words. */
export const sheetLoad = <T>(
  fetch: (signal: AbortSignal) => Promise<T>,
  failure: string,
  closed: AbortSignal,
): AsyncNotifier<T> =>
  new AsyncNotifier(async (signal) => {
    try {
      return await fetch(signal)
    } catch (error) {
      if (!signal.aborted) log.error(failure, error)
      throw error
    }
  }, closed)

/** Loads it, and tries again when the network is back. */
export function startLoad(load: AsyncNotifier<unknown>, closed: AbortSignal): void {
  moments.networkBack.add(() => load.loadIfNeeded(), { signal: closed })
  void load.loadIfNeeded()
}
