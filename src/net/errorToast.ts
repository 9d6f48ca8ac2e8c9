import { shell } from '~/core/shell'
import { isAbort } from '~/core/signals'
import { ApiError } from './ApiError'
import type { Interceptor } from './http'
import { TransportError } from './TransportError'

const SAME_FAILURE_MS = 3000
/** Codes for which a request shows no toast: a dialog tells of them, or whoever has asked. */
const silentCodes: readonly number[] = [500, 1001, 1011, 1010, 1303, 1307, 1113, 1114, 501, 505, 2502]

const told = new WeakSet<object>()
let last = { text: '', at: Number.NEGATIVE_INFINITY }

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

function remember({ message }: TransportError): void {
  last = { text: message, at: performance.now() }
  // What fails after a tap may be what the user has asked for: they read of it, though it fails as before.
  globalThis.addEventListener?.('click', forget, { capture: true, once: true })
}

function forget(): void {
  last = { ...last, at: Number.NEGATIVE_INFINITY }
}

/**
 * Tries again what the service was unable to answer (503), and nothing else. The user knows of the failure: if it
 * happens again, they read no more of it.
 */
export function retryOutage(error: unknown, retry: () => unknown): unknown {
  if (!(error instanceof TransportError) || error.status !== 503) return
  remember(error)
  return retry()
}

/** The text of the last toast about a lost connection. */
export const lastNetworkToast = (): string => last.text

let toldInsteadAt = Number.NEGATIVE_INFINITY

/** Shows `text` in place of the failure's own toast, once for all requests that fail at the same time. */
export function toastInstead(error: TransportError, text: string): void {
  const now = performance.now()
  remember(error)
  if (now - toldInsteadAt > SAME_FAILURE_MS) shell.toast(text)
  toldInsteadAt = now
}

/** Toasts a request's failure, unless whoever has asked tells of it. */
function toastFailure(error: unknown, silent: readonly number[]): void {
  if (isTold(error)) return
  if (error instanceof ApiError) {
    if (silentCodes.includes(error.code) || silent.includes(error.code)) return
    shell.toast(error.words)
  } else if (error instanceof TransportError) {
    if (error.kind === 'unknown') return
    // A lost connection fails many requests at once, and the user reads the text once.
    if (!isJustTold(error)) {
      remember(error)
      shell.toast(error.message)
    }
  } else return
  markAsTold(error)
}

export const errorToastInterceptor: Interceptor = (next) => async (request) => {
  try {
    return await next(request)
  } catch (error) {
    if (!request.quiet && !request.untoasted) toastFailure(error, request.silentCodes)
    throw error
  }
}
