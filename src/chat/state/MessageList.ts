import type { ChatMessage } from '~/im/models/ChatMessage'
import { myUserId } from '~/im/userIds'
import { computeReplyDelays, markTimeHeaders, sentTimeOf } from './messageRules'

const storedId = ({ sdkMessage }: ChatMessage) => sdkMessage?.id ?? 0

/** The messages of one chat, oldest first, each of them once. Every change makes a new array. */
export class MessageList {
  #messages: readonly ChatMessage[] = []
  /** Local ids, and numbers in the store, of all that is or has been in the list. */
  readonly #known = new Set<string | number>()

  get all(): readonly ChatMessage[] {
    return this.#messages
  }

  isKnown(message: ChatMessage): boolean {
    return this.#known.has(storedId(message)) || this.#known.has(message.localId)
  }

  find(localId: string): ChatMessage | null {
    return this.#messages[this.#indexOf(localId)] ?? null
  }

  append(message: ChatMessage): void {
    this.#settle(this.#messages.concat(message), this.#messages.length, this.#messages.length + 1)
  }

  /** Gives the message that was replaced; none when it is not here. */
  replace(message: ChatMessage): ChatMessage | null {
    const index = this.#indexOf(message.localId)
    const old = this.#messages[index]
    if (!old) return null
    const id = storedId(message)
    // A page of the history may hold a message that was still on its way here.
    const hasTwin = id >= 1 && id !== storedId(old) && this.#known.has(id)
    const messages = this.#messages.with(index, message)
    if (hasTwin) this.#settle(messages.filter((one) => one === message || storedId(one) !== id))
    else this.#settle(messages, index, index + 1)
    return old
  }

  /**
   * Puts a page of the history, oldest first, before the rest; gives how many of its messages are new. The
   * newest page finds messages here that have come or been sent while it was read: time orders them.
   */
  addPage(page: readonly ChatMessage[], isNewest = false): number {
    const fresh: ChatMessage[] = []
    for (const message of page) {
      const id = storedId(message)
      if (this.#known.has(id)) continue
      if (id >= 1) this.#known.add(id)
      fresh.push(message)
    }
    const messages = fresh.concat(this.#messages)
    if (isNewest) this.#settle(messages.sort((a, b) => sentTimeOf(a) - sentTimeOf(b)))
    else if (fresh.length > 0) this.#settle(messages, 0, fresh.length)
    return fresh.length
  }

  /** Gives whether there were any. */
  remove(isGone: (message: ChatMessage) => boolean): boolean {
    const left = this.#messages.filter((message) => !isGone(message))
    if (left.length === this.#messages.length) return false
    this.#settle(left)
    return true
  }

  #indexOf(localId: string): number {
    if (!this.#known.has(localId)) return -1
    return this.#messages.findLastIndex((message) => message.localId === localId)
  }

  /** Takes a list in which the range is new. */
  #settle(messages: ChatMessage[], from = 0, to = messages.length): void {
    for (let i = from; i < to; i++) {
      const message = messages[i] as ChatMessage
      this.#known.add(message.localId)
      if (storedId(message) >= 1) this.#known.add(storedId(message))
    }
    markTimeHeaders(messages, from - 1, to + 1)
    computeReplyDelays(messages, myUserId(), from, to)
    this.#messages = messages
  }
}
