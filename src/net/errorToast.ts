import { shell } from '~/core/shell'
import { isAbort } from '~/core/signals'
import { ApiError } from './ApiError'
import { silentCodes } from './businessCodes'
import type { Interceptor } from './http'
import { TransportError } from './TransportError'

const SAME_FAILURE_MS = 3000

const handled = new WeakSet<object>()
let last = { text: '', at: Number.NEGATIVE_INFINITY }

/**
 * Whether the user has been told of this failure already, or need not know of it. Ask this before you toast an error.
 */
export function isErrorToastHandled(error: unknown): boolean {
  return isAbort(error) || (typeof error === 'object' && error !== null && handled.has(error))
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

/** Toasts a request's failure, unless the user has been told already or the code is silent. */
export function showErrorToastOnce(error: unknown, silent: readonly number[] = []): void {
  if (isErrorToastHandled(error)) return
  if (error instanceof ApiError) {
    if (!silentCodes.includes(error.code) && !silent.includes(error.code)) shell.toast(error.message)
  } else if (error instanceof TransportError) {
    if (error.kind === 'unknown') return
    // A lost connection fails many requests at once, and the user reads the text once.
    if (!isJustTold(error)) {
      remember(error)
      shell.toast(error.message)
    }
  } else return
  handled.add(error)
}

export const errorToastInterceptor: Interceptor = (next) => async (request) => {
  try {
    return await next(request)
  } catch (error) {
    if (request.quiet && error instanceof Error) handled.add(error)
    else if (!request.untoasted || isShownInDialog(error)) showErrorToastOnce(error, request.silentCodes)
    throw error
  }
}

/** Whether a dialog of the service tells of the failure: a toast would lie over its words. */
const isShownInDialog = (error: unknown): boolean =>
  error instanceof ApiError && error.code === 505 && Boolean(error.data?.content)
