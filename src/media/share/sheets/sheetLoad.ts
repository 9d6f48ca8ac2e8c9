import { AsyncNotifier } from '~/core/AsyncNotifier'
import { log } from '~/platform/log'

/** Makes a holder for data that a share sheet loads. A failure is logged with the text `failure`. */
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
