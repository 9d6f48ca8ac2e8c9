import type { ImMessage, ImMessageChange, ImMessageId } from '../../im'

/** What a window tells the others of its account: a message that is new, or what has changed of one. */
export type WindowNews = { inserted: ImMessage } | { changed: ImMessageId; change: ImMessageChange }

/**
 * The windows that show one account on this device. One of them is the first: the one that was opened first of
 * those that are still open. In a browser without locks each takes itself for that.
 */
export class ImWindows {
  #isFirst = !globalThis.navigator?.locks
  readonly #channel: BroadcastChannel
  readonly #closing = new AbortController()

  constructor(
    name: string,
    hear: (news: WindowNews) => void,
    /** The first window has been closed, or there was none. */
    becameFirst: () => void,
  ) {
    this.#channel = new BroadcastChannel(name)
    this.#channel.onmessage = ({ data }: MessageEvent<WindowNews>) => hear(data)
    const { signal } = this.#closing
    globalThis.navigator?.locks
      ?.request(name, { signal }, () => {
        this.#isFirst = true
        becameFirst()
        // The lock is held until this ends.
        return new Promise<void>((end) => signal.addEventListener('abort', () => end(), { once: true }))
      })
      .catch(() => {})
  }

  get isFirst(): boolean {
    return this.#isFirst
  }

  /** What ends after the login is of no use to the other windows: they have closed the account too. */
  tell(news: WindowNews): void {
    if (!this.#closing.signal.aborted) this.#channel.postMessage(news)
  }

  close(): void {
    this.#closing.abort()
    this.#channel.close()
  }
}
