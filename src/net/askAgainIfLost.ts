import { TransportError } from './TransportError'

/**
 * Sends a request, and once more if its answer was lost, unless `isOver` says that nobody needs it by then. Only for
 * requests that do no harm when the service gets them twice.
 */
export const askAgainIfLost = <T>(ask: () => Promise<T>, isOver: () => boolean): Promise<T> =>
  ask().catch((error) => {
    if (!(error instanceof TransportError) || isOver()) throw error
    return ask()
  })
