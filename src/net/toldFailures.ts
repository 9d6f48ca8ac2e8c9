import { isAbort } from '~/core/signals'
import { ApiError } from './ApiError'
import { TransportError } from './TransportError'

const SAME_FAILURE_MS = 3000

const told = new WeakSet<Error>()
let last = { text: '', at: Number.NEGATIVE_INFINITY }

/** Whether a request has failed, for whatever reason. */
export const isRequestFailure = (error: unknown): error is ApiError | TransportError =>
  error instanceof ApiError || error instanceof TransportError

/** Whether the user knows of this failure already, or need not know of it. */
export function isTold(error: unknown): boolean {
  return isAbort(error) || (error instanceof Error && told.has(error))
}

export function markAsTold(error: Error): void {
  told.add(error)
}

/** Whether the user has just read the same of another request, or knows it already. */
export const isJustTold = ({ message }: TransportError): boolean =>
  message === last.text && performance.now() - last.at <= SAME_FAILURE_MS

export function remember({ message }: TransportError): void {
  last = { text: message, at: performance.now() }
  // What fails after a tap may be what the user has asked for: they read of it, though it fails as before.
  globalThis.addEventListener?.('click', forget, { capture: true, once: true })
}

function forget(): void {
  last = { ...last, at: Number.NEGATIVE_INFINITY }
}

/** The statuses of a service that can't answer now, or of a gateway before it. */
const OUTAGE = [429, 502, 503, 504]

/**
 * Tries again what the service was unable to answer, and nothing else. The user knows of the failure: if it happens
 * again, they read no more of it.
 */
export function retryOutage(error: unknown, retry: () => unknown): unknown {
  if (!(error instanceof TransportError) || !OUTAGE.includes(error.status ?? 0)) return
  remember(error)
  return retry()
}

/** The text of the last toast about a lost connection. */
export const lastNetworkToast = (): string => last.text
