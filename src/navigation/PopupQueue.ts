import { teenagerModeState } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { isAbort, sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { log } from '~/platform/log'
import { layers } from '~/ui/layers'
import { isCallPage, pageStack } from './navigation'

export interface PopupItem {
  /** Popups with a smaller number come first, equal ones in the order in which they were queued. */
  readonly order: number
  /** A name by which `remove` can take the popup out again. */
  readonly name?: string
  /** Shows the popup; resolves when it has closed. */
  show(signal: AbortSignal): Promise<unknown>
}

const BETWEEN_MS = 100
/** How often to look whether a call has ended, or the lock for children was opened. */
const LOOK_MS = 1000
const TRIES = 20
const QUICK_TRIES = 5

/**
 * Popups of the whole app, one at a time. They wait until there is a page to show them on, and never lie on an open
 * dialog, a call or the lock for children.
 */
export class PopupQueue {
  #items: PopupItem[] = []
  #running = false
  /** The number of verifications that have succeeded. Views that ask the user for a verification watch it. */
  readonly verified = new Value(0)

  constructor(private readonly signal: AbortSignal) {}

  enqueue(item: PopupItem): void {
    if (item.order < 0) return
    const behind = this.#items.findIndex(({ order }) => order > item.order)
    this.#items.splice(behind < 0 ? this.#items.length : behind, 0, item)
    if (!this.#running) void this.#run()
  }

  /** Removes the waiting popups with that name. */
  remove(name: string): void {
    this.#items = this.#items.filter((item) => item.name !== name)
  }

  async #run(): Promise<void> {
    this.#running = true
    try {
      while (this.#items.length > 0 && (await this.#pageIsThere())) {
        const isKept = isCallPage(pageStack.top?.path) || teenagerModeState().state.enabled
        if (isKept || isDialogOpen()) {
          await sleep(isKept ? LOOK_MS : BETWEEN_MS, this.signal)
          continue
        }
        try {
          await this.#items.shift()?.show(this.signal)
        } catch (error) {
          log.error('全局弹窗显示失败', error)
        }
        await sleep(BETWEEN_MS, this.signal)
      }
    } catch (error) {
      if (!isAbort(error)) throw error
    } finally {
      this.#running = false
    }
  }

  /**
   * Waits for a page on which popups can be shown; false when there is none for a long time. The popups then wait until
   * another one is queued.
   */
  async #pageIsThere(): Promise<boolean> {
    for (let tries = 0; !hasPage(); tries++) {
      if (tries === TRIES) return false
      await sleep(tries < QUICK_TRIES ? 100 : 500, this.signal)
    }
    return true
  }
}

/** Whether a page is open on which popups can be shown. A page of the start is about to be replaced. */
const hasPage = (): boolean => !['/welcome', '/login', undefined].includes(pageStack.top?.path)

const isDialogOpen = (): boolean =>
  layers.shown().some(({ level, leaving }) => level === 'dialog' && !leaving)

export const popupQueue = perUser((signal) => new PopupQueue(signal))
