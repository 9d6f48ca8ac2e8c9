import { Notifier } from '~/core/Notifier'

export interface SpokenWords {
  readonly id: number
  readonly text: string
}

/**
 * The time for which words stay. Every screen reader has noticed them by then, and users who look through the app later
 * don't find them.
 */
const STAY_MS = 5000

/** The words that screen readers are saying now. */
class Speech extends Notifier<readonly SpokenWords[]> {
  #lastId = 0

  constructor() {
    super([])
  }

  /** Adds words; the same words as before are said again. */
  add(text: string): void {
    if (text.trim() === '') return
    const words = { id: ++this.#lastId, text }
    this.publish([...this.state, words])
    setTimeout(() => this.publish(this.state.filter((one) => one !== words)), STAY_MS)
  }
}

export const speech = new Speech()

/**
 * Has screen readers tell of something that others see on the screen, such as a message that arrives. Nothing is shown.
 * Toasts don't need this: they are read by themselves.
 */
export function say(text: string): void {
  speech.add(text)
}
