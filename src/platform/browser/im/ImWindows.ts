import type { ImConversationChange, ImMessage, ImMessageChange, ImMessageId } from '../../im'
import { browserTurns } from '../browserTurns'
import { openChannel } from '../openChannel'

/** The news that a window sends to the others: a message that it has inserted, or something that it has changed. */
export type WindowNews =
  | { inserted: ImMessage }
  | { changed: ImMessageId; change: ImMessageChange }
  | { conversation: ImConversationChange }

/** The news that a window with this id has been opened. */
interface Opened {
  opened: string
}

/**
 * The news that a window has stored messages. The service then forgets them, also where another window has no
 * connection.
 */
interface Received {
  received: ImMessage[]
}

interface WindowsListener {
  hear(news: WindowNews): void
  received(messages: ImMessage[]): void
  /** Called when this window becomes the first of the account's windows. */
  becameFirst(): void
  /** Called when another window has been closed. */
  closed(): void
}

/**
 * The windows of one account on this device. The window that has been open longest is the first; it holds a lock until
 * it is closed, and each window holds another lock of its own. In a browser that has no locks, or refuses them, every
 * window counts as the first and the only one.
 */
export class ImWindows {
  readonly #locks = globalThis.navigator?.locks
  #isFirst = !this.#locks
  readonly #channel: BroadcastChannel | null
  readonly #closing = new AbortController()
  /** Resolves when the other windows can see that this one is open. */
  readonly #isSeen: Promise<void>
  readonly #watched = new Set<string>()
  readonly #closed = new Set<string>()

  constructor(
    private readonly name: string,
    readonly id: string,
    private readonly listener: WindowsListener,
  ) {
    this.#channel = openChannel(name)
    this.#channel?.addEventListener('message', ({ data }: MessageEvent<WindowNews | Opened | Received>) => {
      if ('received' in data) return listener.received(data.received)
      if (!('opened' in data)) return listener.hear(data)
      this.#closed.delete(data.opened)
      this.#watch(data.opened)
    })
    const { signal } = this.#closing
    if (this.#locks) void browserTurns.take(name, signal).then(() => this.#beFirst())
    this.#isSeen = browserTurns.take(this.#lockOf(this.id), signal).then(() => this.tell({ opened: this.id }))
  }

  get isFirst(): boolean {
    return this.#isFirst
  }

  /** The ids of all windows that are open, this one among them. */
  async findOpen(): Promise<Set<string>> {
    await this.#isSeen
    const { held = [] } = (await this.#locks?.query?.().catch(() => null)) ?? {}
    const prefix = this.#lockOf('')
    const ids = held.flatMap(({ name = '' }) => (name.startsWith(prefix) ? [name.slice(prefix.length)] : []))
    const open = ids.filter((id) => !this.#closed.has(id))
    for (const id of open) this.#watch(id)
    return new Set([this.id, ...open])
  }

  /**
   * Sends news to the other windows. After the end of the login there is nothing to send: the others have closed the
   * account too.
   */
  tell(news: WindowNews | Opened | Received): void {
    if (!this.#closing.signal.aborted) this.#channel?.postMessage(news)
  }

  close(): void {
    this.#closing.abort()
    this.#channel?.close()
  }

  #beFirst(): void {
    if (this.#closing.signal.aborted) return
    this.#isFirst = true
    this.listener.becameFirst()
  }

  #lockOf(id: string): string {
    return `${this.name} ${id}`
  }

  /** Waits for the end of another window, whose lock is free once it has been closed. */
  #watch(id: string): void {
    if (id === this.id || this.#watched.has(id)) return
    this.#watched.add(id)
    const { signal } = this.#closing
    const isClosed = () => {
      this.#watched.delete(id)
      this.#closed.add(id)
      this.listener.closed()
    }
    this.#locks?.request(this.#lockOf(id), { signal, mode: 'shared' }, isClosed).catch(() => {})
  }
}
