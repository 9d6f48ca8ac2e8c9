/**
 * Things that a view has to do once each, such as opening a dialog. They wait while no view listens. Of several views
 * the one that came last gets them.
 */
export class EffectQueue<T> {
  readonly #waiting: T[] = []
  readonly #listeners: ((effect: T) => void)[] = []

  push(effect: T): void {
    const listener = this.#listeners.at(-1)
    if (listener) listener(effect)
    else this.#waiting.push(effect)
  }

  /** Passes on something that is only worth seeing as it happens. Without a view it is dropped. */
  pushNow(effect: T): void {
    this.#listeners.at(-1)?.(effect)
  }

  /** Forgets what has waited, and isn't wanted any more. */
  drop(isOver: (effect: T) => boolean): void {
    for (const effect of this.#waiting.splice(0)) if (!isOver(effect)) this.#waiting.push(effect)
  }

  /**
   * Calls the listener with everything that has waited, and with all that follows until the returned function is
   * called.
   */
  listen(listener: (effect: T) => void): () => void {
    this.#listeners.push(listener)
    for (const effect of this.#waiting.splice(0)) listener(effect)
    return () => {
      const index = this.#listeners.lastIndexOf(listener)
      if (index >= 0) this.#listeners.splice(index, 1)
    }
  }
}
