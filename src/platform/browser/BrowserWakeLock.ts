import type { WakeLock } from '../Platform'

/**
 * Keeps the screen on. The browser drops the lock whenever the page is hidden, so it is taken again when the page comes
 * back.
 */
export class BrowserWakeLock implements WakeLock {
  #wanted = false
  #lock: WakeLockSentinel | null = null

  constructor() {
    document.addEventListener('visibilitychange', () => {
      if (document.visibilityState === 'visible') void this.#take()
    })
  }

  async enable(): Promise<void> {
    this.#wanted = true
    await this.#take()
  }

  async disable(): Promise<void> {
    this.#wanted = false
    await this.#lock?.release()
    this.#lock = null
  }

  async #take(): Promise<void> {
    if (!this.#wanted || (this.#lock && !this.#lock.released)) return
    try {
      const lock = await navigator.wakeLock.request('screen')
      const alreadyHeld = this.#lock && !this.#lock.released
      if (this.#wanted && !alreadyHeld) this.#lock = lock
      else await lock.release()
    } catch {
      // The browser refuses the lock on a low battery, and some browsers have none: the screen may go dark.
    }
  }
}
