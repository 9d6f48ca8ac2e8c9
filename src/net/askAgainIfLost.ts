import { buildSettings } from '~/core/buildSettings'
import { TransportError } from './TransportError'

/**
 * Sends a request, and once more if its answer was lost, unless the signal has aborted by then or `isNeedless` says that
 * another answer is of no use. Only for requests that do no harm when the service gets them twice.
 */
export const askAgainIfLost = <T>(
  ask: () => Promise<T>,
  signal: AbortSignal,
  isNeedless = () => false,
): Promise<T> =>
  ask().catch((error) => {
    if (!(error instanceof TransportError) || signal.aborted || isNeedless()) throw error
    return ask()
  })

/** The same for a request that costs coins. Where the service takes them for each request, only the user asks again. */
export const payAgainIfLost: typeof askAgainIfLost = (pay, signal, isNeedless = () => false) =>
  askAgainIfLost(pay, signal, () => !buildSettings.chargesOnce || isNeedless())
