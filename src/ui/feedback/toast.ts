import { Notifier } from '~/core/Notifier'

export interface ToastItem {
  readonly message: string
  readonly duration: number
}

export interface ToastViewState {
  readonly item: ToastItem
  /** Whether the toast is in sight; false while it fades away. */
  readonly visible: boolean
}

/** The time of a toast that only says what the user waits for. It stays until that has come, or another toast does. */
export const LONGEST_MS = 60_000
const isNews = ({ duration }: ToastItem) => duration < LONGEST_MS

/** The time that a toast takes to fade away. */
const FADE_MS = 180
/** Of the toasts that come while the app is in the background, so many of the last ones wait for the user. */
const MISSED = 3

const isInBackground = () => globalThis.document?.hidden === true

/** All toasts of the app, one after the other. */
export class ToastQueue extends Notifier<ToastViewState | null> {
  #pending: readonly ToastItem[] = []

  constructor() {
    super(null)
  }

  enqueue(message: string, duration: number): void {
    if (message.trim() === '' || this.#isToBeRead(message)) return
    const pending = [...this.#pending.filter(isNews), { message, duration }]
    this.#pending = isInBackground() ? pending.slice(-MISSED) : pending
    if (this.state === null) this.#showNext()
    else if (!isNews(this.state.item)) this.#fade(this.state.item)
  }

  /** Whether the same text is in sight already or still waits: ten messages that fail together say why once. */
  #isToBeRead(message: string): boolean {
    if (this.state?.visible && this.state.item.message === message) return true
    return this.#pending.some((item) => item.message === message)
  }

  /** Removes a toast because a view says the same by now. */
  withdraw(message: string): void {
    this.#pending = this.#pending.filter((item) => item.message !== message)
    if (this.state?.visible && this.state.item.message === message) this.#fade(this.state.item)
  }

  #showNext(): void {
    const [item, ...later] = this.#pending
    this.#pending = later
    this.publish(item ? { item, visible: true } : null)
    if (item) setTimeout(() => this.#end(item), item.duration)
  }

  /** Ends a toast. One that came while the app was in the background is shown for its full time afterwards. */
  #end(item: ToastItem): void {
    const returned = () => setTimeout(() => this.#end(item), item.duration)
    if (isInBackground()) document.addEventListener('visibilitychange', returned, { once: true })
    else this.#fade(item)
  }

  #fade(item: ToastItem): void {
    if (!this.state?.visible || this.state.item !== item) return
    this.publish({ item, visible: false })
    setTimeout(() => this.#showNext(), FADE_MS)
  }
}

export const toastQueue = new ToastQueue()

/** Shows a short text in the middle of the screen; a blank text shows nothing. */
export function showToast(message: string, ms = 2000): void {
  toastQueue.enqueue(message, ms)
}
