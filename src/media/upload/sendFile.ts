import { TransportError } from '~/net/TransportError'

/** A connection that has sent nothing for this long is given up, however large the file is. */
const STALLED_MS = 20_000
const TICK_MS = 1000
/** The bytes that a slow line takes in a ms. */
const SLOW = 10
/** The longest further time for what the app has sent to arrive. */
const WAITING_MS = 60_000

export interface FileRequest {
  readonly method: 'POST' | 'PUT'
  readonly body: FormData | Blob
  readonly headers?: Readonly<Record<string, string>>
  /** Called with the part that has been sent, from 0 to 1. */
  readonly onProgress?: (part: number) => void
}

/**
 * Sends a file and gives the status of the answer. Doesn't use `fetch`, which can't tell whether a large file on a slow
 * connection is still being sent.
 */
export function sendFile(
  url: string,
  { method, body, headers = {}, onProgress }: FileRequest,
  signal: AbortSignal,
): Promise<number> {
  return new Promise((resolve, reject) => {
    if (signal.aborted) return reject(signal.reason)
    const request = new XMLHttpRequest()
    let left = STALLED_MS
    // Counts only while the app runs: a phone that holds it up in the background holds up its files as well.
    const timer = setInterval(() => {
      left -= TICK_MS
      if (left <= 0) end(() => reject(new TransportError('connectionTimeout')))
    }, TICK_MS)
    const end = (tell: () => void) => {
      clearInterval(timer)
      signal.removeEventListener('abort', stop)
      tell()
      // Aborting has no effect once the answer has come.
      request.abort()
    }
    const stop = () => end(() => reject(signal.reason))
    signal.addEventListener('abort', stop)
    request.upload.onprogress = ({ loaded, total }) => {
      // What has left the app may still wait in the phone, or in a proxy, and no progress tells when it moves on.
      left = STALLED_MS + (loaded === total ? Math.min(total / SLOW, WAITING_MS) : 0)
      if (total > 0) onProgress?.(loaded / total)
    }
    request.onload = () => end(() => resolve(request.status))
    request.onerror = () => end(() => reject(new TransportError('connectionError')))
    request.open(method, url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(body)
  })
}
