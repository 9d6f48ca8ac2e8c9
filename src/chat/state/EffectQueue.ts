/**
 * Things that a view does once each, in the order in which they happened. They wait while no view listens,
 * and reach one listener, the newest.
 */
export class EffectQueue<T> {
  readonly #waiting: T[] = []
  readonly #listeners: ((effect: T) => void)[] = []

  push(effect: T): void {
    const listener = this.#listeners.at(-1)
    if (listener) listener(effect)
    else this.#waiting.push(effect)
  }

  /** Takes what waits and all that follows, until the returned function is called. */
  listen(listener: (effect: T) => void): () => void {
    this.#listeners.push(listener)
    for (const effect of this.#waiting.splice(0)) listener(effect)
    return () => {
      const index = this.#listeners.lastIndexOf(listener)
      if (index >= 0) this.#listeners.splice(index, 1)
    }
  }
}
