import { AsyncNotifier } from '~/core/AsyncNotifier'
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
