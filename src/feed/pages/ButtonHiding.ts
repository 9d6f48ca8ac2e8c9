import { Notifier } from '~/core/Notifier'

/** Free space below the last post, in px: where the list ends, the button would lie over its heart. */
export const BUTTON_ROOM = 92

/** Shorter movements do not count as scrolling, in px. */
const LEAST = 6
/** This near to the top the button always stands, in px. */
const TOP = 24

/** Whether a floating button is out of the way: while the user reads on, until he scrolls back. */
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
