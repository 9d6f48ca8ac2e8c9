import { Notifier } from '~/core/Notifier'

/** Free space below the last post, in px: where the list ends, the button would lie over its heart. */
export const BUTTON_ROOM = 92

/** Shorter movements do not count as scrolling, in px. */
const LEAST = 6
/** The distance from the top, in px, within which the button always shows. */
const TOP = 24

/** Whether a floating button is hidden: from when the user scrolls down until they scroll back. */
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
