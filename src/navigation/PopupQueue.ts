import { teenagerModeState } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { isAbort, sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { log } from '~/platform/log'
import { layers } from '~/ui/layers'
import { pageStack } from './navigation'

export interface PopupItem {
  /** Smaller ones come first; equal ones in the order in which they were queued. */
  readonly order: number
  /** Lets the popup be taken out again. */
  readonly name?: string
  /** Ends when the popup has closed. */
  show(signal: AbortSignal): Promise<unknown>
}

const BETWEEN_MS = 100
const TRIES = 20
const QUICK_TRIES = 5

/**
 * Popups of the whole app, one at a time. They wait until there is a page to show them on, and never lie on a
 * dialog that is open.
 */
export class PopupQueue {
  #items: PopupItem[] = []
  #running = false
  /** Counts the verifications that have succeeded: whatever asks the user for one looks at it. */
  readonly verified = new Value(0)

  constructor(private readonly signal: AbortSignal) {}

  enqueue(item: PopupItem): void {
    if (item.order < 0) return
    const behind = this.#items.findIndex(({ order }) => order > item.order)
    this.#items.splice(behind < 0 ? this.#items.length : behind, 0, item)
    if (!this.#running) void this.#run()
  }

  /** Takes out the waiting popups of that name. */
  remove(name: string): void {
    this.#items = this.#items.filter((item) => item.name !== name)
  }

  async #run(): Promise<void> {
    this.#running = true
    try {
      while (this.#items.length > 0 && (await this.#pageIsThere())) {
        if (isDialogOpen()) {
          await sleep(BETWEEN_MS, this.signal)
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

  /** False after the last try: the popups stay for the next one that is queued. */
  async #pageIsThere(): Promise<boolean> {
    for (let tries = 0; !hasPage(); tries++) {
      if (tries === TRIES) return false
      await sleep(tries < QUICK_TRIES ? 100 : 500, this.signal)
    }
    return true
  }
}

/** The first pages are no place for popups: they are about to be replaced. Nor is a locked app. */
const hasPage = (): boolean =>
  !['/welcome', '/login', undefined].includes(pageStack.top?.path) && !teenagerModeState().state.enabled

const isDialogOpen = (): boolean =>
  layers.shown().some(({ level, leaving }) => level === 'dialog' && !leaving)

export const popupQueue = perUser((signal) => new PopupQueue(signal))
