import { TransportError } from './TransportError'

export interface TextResponse {
  readonly status: number
  readonly statusText: string
  readonly text: string
  /** When the server sent the answer; null when the server doesn't say so, or hides the header from other origins. */
  readonly sentAt: number | null
}

/**
 * Fetches a text. Has two limits of `timeoutMs`, for the beginning of the answer and for the rest. Rejects with a
 * `TransportError`, or with an abort when `signal` ends.
 */
export async function fetchText(
  url: string,
  { timeoutMs, signal, ...init }: Omit<RequestInit, 'signal'> & { timeoutMs: number; signal?: AbortSignal },
): Promise<TextResponse> {
  signal?.throwIfAborted()
  const limit = new AbortController()
  const stop = () => limit.abort()
  // `AbortSignal.any` would pile up signals on a signal that lives through many requests.
  signal?.addEventListener('abort', stop)
  let timer = setTimeout(stop, timeoutMs)
  let timedOut: 'connectionTimeout' | 'receiveTimeout' = 'connectionTimeout'
  try {
    const response = await fetch(url, { ...init, signal: limit.signal })
    clearTimeout(timer)
    timer = setTimeout(stop, timeoutMs)
    timedOut = 'receiveTimeout'
    const { status, statusText, headers } = response
    const sentAt = Date.parse(headers.get('date') ?? '') || null
    return { status, statusText, sentAt, text: await response.text() }
  } catch (cause) {
    signal?.throwIfAborted()
    throw new TransportError(limit.signal.aborted ? timedOut : 'connectionError', { cause })
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', stop)
  }
}
