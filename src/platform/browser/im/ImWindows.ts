import type { ImConversationChange, ImMessage, ImMessageChange, ImMessageId } from '../../im'

/** What a window tells the others: a message that it has inserted, or what it has changed. */
export type WindowNews =
  | { inserted: ImMessage }
  | { changed: ImMessageId; change: ImMessageChange }
  | { conversation: ImConversationChange }

/**
 * The windows of one account on this device. The one that has been open longest is the first; it holds a lock
 * until it is closed. In a browser without locks, or one that refuses them as it refuses storage, every window counts
 * as the first.
 */
export class ImWindows {
  #isFirst = !globalThis.navigator?.locks
  readonly #channel: BroadcastChannel
  readonly #closing = new AbortController()

  constructor(
    name: string,
    hear: (news: WindowNews) => void,
    /** This window is the first from now on. */
    becameFirst: () => void,
  ) {
    this.#channel = new BroadcastChannel(name)
    this.#channel.onmessage = ({ data }: MessageEvent<WindowNews>) => hear(data)
    const { signal } = this.#closing
    const beFirst = () => {
      this.#isFirst = true
      becameFirst()
    }
    globalThis.navigator?.locks
      ?.request(name, { signal }, () => {
        beFirst()
        // The lock is held until this ends.
        return new Promise<void>((end) => signal.addEventListener('abort', () => end(), { once: true }))
      })
      .catch(() => signal.aborted || beFirst())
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
