import type { ChatMessage } from '~/im/models/ChatMessage'
import { myUserId } from '~/im/userIds'
import { computeReplyDelays, markTimeHeaders, sentTimeOf } from './messageRules'

/** The messages of one chat in the order of their times, each only once. Every change makes a new array. */
export class MessageList {
  #messages: readonly ChatMessage[] = []
  /** The local ids of all messages that are or have been in the list. */
  readonly #known = new Set<string>()

  get all(): readonly ChatMessage[] {
    return this.#messages
  }

  find(localId: string): ChatMessage | null {
    return this.#messages[this.#indexOf(localId)] ?? null
  }

  /** Adds the messages that are new, and gives their number. */
  add(messages: readonly ChatMessage[]): number {
    const fresh = messages.filter(({ localId }) => !this.#known.has(localId) && this.#known.add(localId))
    if (fresh.length === 0) return 0
    const all = this.#messages.concat(fresh).sort(byTime)
    const from = all.indexOf(fresh.reduce(earlier))
    const to = all.lastIndexOf(fresh.reduce(later)) + 1
    this.#settle(all, from, to)
    return fresh.length
  }

  /** Replaces a message by its changed form. With another time it moves. */
  replace(message: ChatMessage): void {
    const index = this.#indexOf(message.localId)
    const old = this.#messages[index]
    if (!old) return
    const { showTime, replyDelayMs, peerReplyDelayMs } = old
    const messages = this.#messages.with(index, { ...message, showTime, replyDelayMs, peerReplyDelayMs })
    if (sentTimeOf(old) === sentTimeOf(message)) this.#settle(messages, index, index + 1)
    else this.#settle(messages.sort(byTime))
  }

  /** Removes messages; false when there were none to remove. */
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

  /** Takes over a list, after applying the rules to the range that has changed. */
  #settle(messages: ChatMessage[], from = 0, to = messages.length): void {
    markTimeHeaders(messages, from - 1, to + 1)
    computeReplyDelays(messages, myUserId(), from, to)
    this.#messages = messages
  }
}

const byTime = (a: ChatMessage, b: ChatMessage) => sentTimeOf(a) - sentTimeOf(b)
const earlier = (a: ChatMessage, b: ChatMessage) => (sentTimeOf(b) < sentTimeOf(a) ? b : a)
const later = (a: ChatMessage, b: ChatMessage) => (sentTimeOf(b) >= sentTimeOf(a) ? b : a)
