/**
 * Whatever can end (a login session, a page, a call, a load that a newer one replaces) owns an
 * `AbortSignal`; whatever waits takes one and calls `signal.throwIfAborted()` after each wait, before it
 * touches anything.
 */

/** Whether an error only says that the work was cancelled, so that nobody has to be told of it. */
export function isAbort(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'AbortError'
}

/** Runs that replace each other: `next` aborts the run before and gives the signal of the new one. */
export interface Latest {
  next(): AbortSignal
  abort(): void
}

export function latest(parent?: AbortSignal): Latest {
  let current: AbortController | null = null
  return {
    next() {
      this.abort()
      current = new AbortController()
      return parent ? AbortSignal.any([parent, current.signal]) : current.signal
    },
    abort() {
      current?.abort()
      current = null
    },
  }
}

/** The longest time of a timer, 25 days. One that is set for longer ends at once. */
const LONGEST_MS = 2 ** 31 - 1

/** Waits; rejects at once when the signal aborts. */
export function sleep(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(signal.reason)
    const stop = () => {
      clearTimeout(timer)
      reject(signal?.reason)
    }
    const end = () => {
      signal?.removeEventListener('abort', stop)
      resolve()
    }
    const timer = setTimeout(end, Math.min(ms, LONGEST_MS))
    signal?.addEventListener('abort', stop, { once: true })
  })
}

/**
 * Runs something for `ms` at most. When the time is over or `parent` aborts, the work's signal aborts and the wait
 * rejects.
 */
export async function withLimit<T>(
  ms: number,
  parent: AbortSignal,
  run: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const limit = new AbortController()
  const ended = new Promise<never>((_, reject) => {
    limit.signal.addEventListener('abort', () => reject(limit.signal.reason), { once: true })
  })
  const stop = () => limit.abort(parent.reason)
  const timer = setTimeout(() => limit.abort(new DOMException('Took too long', 'TimeoutError')), ms)
  parent.addEventListener('abort', stop, { once: true })
  try {
    return await Promise.race([run(limit.signal), ended])
  } finally {
    clearTimeout(timer)
    parent.removeEventListener('abort', stop)
  }
}

/** Lets work run without waiting for it. An abort is a normal end; any other failure goes to `failed`. */
export function unawaited(work: Promise<unknown>, failed: (error: unknown) => void): void {
  work.catch((error) => {
    if (!isAbort(error)) failed(error)
  })
}
