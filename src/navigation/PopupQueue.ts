import { teenagerModeState } from '~/core/appState'
import { nextChange, Value } from '~/core/Notifier'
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

/** Time in which a closed dialog may lead to another one, or to a page. */
const BETWEEN_MS = 100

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
      while (this.#items.length > 0) {
        await sleep(BETWEEN_MS, this.signal)
        if (hasRoom()) await this.#showNext()
        else await nextChange([pageStack, layers, teenagerModeState()], this.signal)
      }
    } catch (error) {
      if (!isAbort(error)) throw error
    } finally {
      this.#running = false
    }
  }

  /** Shows a popup until it has closed, or another page covers it: there it may wait for the user, and holds up none. */
  async #showNext(): Promise<void> {
    const page = pageStack.top?.key
    const show = async () => this.#items.shift()?.show(this.signal)
    const closed = show()
      .catch((error) => log.error('全局弹窗显示失败', error))
      .then(() => true)
    while (pageStack.top?.key === page) {
      if (await Promise.race([closed, nextChange([pageStack], this.signal)])) return
    }
  }
}

/** Whether a popup can be shown now. A page of the start is about to be replaced. */
function hasRoom(): boolean {
  const path = pageStack.top?.path
  const hasPage = path !== undefined && path !== '/welcome' && path !== '/login'
  return hasPage && !isCallPage(path) && !teenagerModeState().state.enabled && !isDialogOpen()
}

const isDialogOpen = (): boolean =>
  layers.shown().some(({ level, leaving }) => level === 'dialog' && !leaving)

export const popupQueue = perUser((signal) => new PopupQueue(signal))
