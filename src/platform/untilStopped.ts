/** The end of a subscription: it lasts until the returned function is called, but not longer than the signal. */
export interface Listening {
  readonly signal?: AbortSignal
}

/**
 * Starts a subscription, unless the signal has aborted. `begin` returns the function that stops it, which is called
 * once.
 */
export function untilStopped({ signal }: Listening, begin: () => () => void): () => void {
  if (signal?.aborted) return () => {}
  let end: (() => void) | null = begin()
  const stop = () => {
    signal?.removeEventListener('abort', stop)
    end?.()
    end = null
  }
  signal?.addEventListener('abort', stop, { once: true })
  return stop
}

/** A list of listeners. `tell` calls those that were there when it began. */
export class Listeners<A extends unknown[]> {
  readonly #entries = new Set<{ listener: (...news: A) => void }>()

  add(listener: (...news: A) => void, listening: Listening = {}): () => void {
    const entry = { listener }
    return untilStopped(listening, () => {
      this.#entries.add(entry)
      return () => this.#entries.delete(entry)
    })
  }

  tell(...news: A): void {
    for (const { listener } of [...this.#entries]) listener(...news)
  }
}
