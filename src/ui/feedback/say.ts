import { Notifier } from '~/core/Notifier'

export interface SpokenWords {
  readonly id: number
  readonly text: string
}

/** How long words stay: every screen reader has noticed them by then. Whoever looks through the app later finds none. */
const STAY_MS = 5000

/** What is being said to whoever uses the app without seeing it. */
class Speech extends Notifier<readonly SpokenWords[]> {
  #lastId = 0

  constructor() {
    super([])
  }

  /** Words that were said before are said again. */
  add(text: string): void {
    if (text.trim() === '') return
    const words = { id: ++this.#lastId, text }
    this.publish([...this.state, words])
    setTimeout(() => this.publish(this.state.filter((one) => one !== words)), STAY_MS)
  }
}

export const speech = new Speech()

/**
 * Has screen readers say what others see happen somewhere on the screen, such as a message that arrives. Nothing is
 * shown. Toasts are read by themselves.
 */
export function say(text: string): void {
  speech.add(text)
}
