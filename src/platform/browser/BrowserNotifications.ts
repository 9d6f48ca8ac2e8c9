import { log } from '../log'
import type { LocalNotification, Notifications } from '../Platform'

export class BrowserNotifications implements Notifications {
  readonly #shown = new Map<number, Notification>()
  readonly #listeners = new Set<(payload: string) => void>()

  async show({ id, title, body, picture, payload = '' }: LocalNotification): Promise<void> {
    if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return
    try {
      const icon = picture || document.querySelector<HTMLLinkElement>('link[rel~="icon"]')?.href
      const notification = new Notification(title, { body, icon, tag: String(id) })
      this.#shown.set(id, notification)
      notification.onclick = () => {
        window.focus()
        notification.close()
        for (const listener of [...this.#listeners]) listener(payload)
      }
      notification.onclose = () => {
        if (this.#shown.get(id) === notification) this.#shown.delete(id)
      }
    } catch (error) {
      // Chrome on phones lets only service workers show notifications.
      log.error('This browser shows no notifications from a page', error)
    }
  }

  cancel(id: number): void {
    this.#shown.get(id)?.close()
    this.#shown.delete(id)
  }

  onTap(listener: (payload: string) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }
}
