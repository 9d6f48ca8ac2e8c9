/**
 * Things that a view has to do once each, such as opening a dialog. They wait while no view listens; of several
 * views the one that came last gets them.
 */
export class EffectQueue<T> {
  readonly #waiting: T[] = []
  readonly #listeners: ((effect: T) => void)[] = []

  push(effect: T): void {
    const listener = this.#listeners.at(-1)
    if (listener) listener(effect)
    else this.#waiting.push(effect)
  }

  /** For what is only worth seeing as it happens: without a view it is gone. */
  pushNow(effect: T): void {
    this.#listeners.at(-1)?.(effect)
  }

  /** Gives the listener what has waited, and all that follows until the returned function is called. */
  listen(listener: (effect: T) => void): () => void {
    this.#listeners.push(listener)
    for (const effect of this.#waiting.splice(0)) listener(effect)
    return () => {
      const index = this.#listeners.lastIndexOf(listener)
      if (index >= 0) this.#listeners.splice(index, 1)
    }
  }
}
