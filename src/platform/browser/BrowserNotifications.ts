import { log } from '../log'
import type { LocalNotification, Notifications } from '../Platform'

/** The notifications of a browser. public/notifications.js shows them and hears of the taps. */
export class BrowserNotifications implements Notifications {
  #worker: Promise<ServiceWorker | null> | null = null
  readonly #listeners = new Set<(payload: string) => void>()

  constructor() {
    // The tapped notification may be one that an earlier page has shown.
    navigator.serviceWorker?.addEventListener('message', ({ data }) => {
      if (data.isTapped) this.#askTapped()
      // The worker of an earlier version stays until all windows are closed, and sends the payload alone.
      else for (const listener of [...this.#listeners]) listener(String(data.payload ?? data))
    })
  }

  async show({ id, title, body, picture, payload = '' }: LocalNotification): Promise<void> {
    if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return
    this.#worker ??= this.#start()
    const icon = picture || document.querySelector<HTMLLinkElement>('link[rel~="icon"]')?.href
    const worker = await this.#worker
    worker?.postMessage({ show: { title, body, icon, tag: String(id), renotify: true, data: payload } })
  }

  cancel(id: number): void {
    this.#tell({ cancel: String(id) })
  }

  onTap(listener: (payload: string) => void): () => void {
    this.#listeners.add(listener)
    this.#askTapped()
    return () => this.#listeners.delete(listener)
  }

  /** The tap may have opened this page, or have come while it was loading: the worker keeps it until it is wanted. */
  #askTapped(): void {
    if (this.#listeners.size > 0) this.#tell({ askTapped: true })
  }

  #tell(message: object): void {
    const worker = this.#worker ?? workerOfEarlierPage()
    worker.then((worker) => worker?.postMessage(message)).catch(() => {})
  }

  async #start(): Promise<ServiceWorker | null> {
    try {
      await navigator.serviceWorker.register('/notifications.js')
      return (await navigator.serviceWorker.ready).active
    } catch (error) {
      log.error('This browser shows no notifications', error)
      // The line may have lost the worker's file, and the next notification asks for it again.
      this.#worker = null
      return null
    }
  }
}

/** The worker whose notifications have outlived their page; null when there is none. */
const workerOfEarlierPage = async (): Promise<ServiceWorker | null> =>
  (await navigator.serviceWorker?.getRegistration())?.active ?? null
