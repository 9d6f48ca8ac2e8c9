import { Notifier } from '~/core/Notifier'

/** Free space below the last post, in px. Without it the button would cover the last post's heart. */
export const BUTTON_ROOM = 92

/** Movements up to this length, in px, don't count as scrolling. */
const LEAST = 6
/** The distance from the top, in px, within which the button is always shown. */
const TOP = 24

/** Whether a floating button is hidden: while the user scrolls down, until they scroll back. */
export class ButtonHiding extends Notifier<boolean> {
  #last = 0

  constructor() {
    super(false)
  }

  scrolled(offset: number): void {
    if (Math.abs(offset - this.#last) <= LEAST) return
    const hidden = offset >= this.#last && offset >= TOP
    this.#last = offset
    if (hidden !== this.state) this.publish(hidden)
  }
}
