import type { WireMessage } from '~/platform/browser/im/protocol'

/** How many messages wait for an absent user; beyond that the oldest are dropped. */
const CAPACITY = 20_000

/** The messages of one user that no window has confirmed yet, the oldest first. */
export class Mailbox {
  readonly #kept = new Map<string, { message: WireMessage; validUntil: number }>()

  keep(message: WireMessage, validUntil: number): void {
    this.#kept.set(message.uid, { message, validUntil })
    if (this.#kept.size > CAPACITY) this.#kept.delete(this.#kept.keys().next().value!)
  }

  confirm(uid: string): void {
    this.#kept.delete(uid)
  }

  /** The messages that are still worth delivering. */
  waiting(now: number): WireMessage[] {
    for (const [uid, { validUntil }] of this.#kept) if (validUntil < now) this.#kept.delete(uid)
    return [...this.#kept.values()].map(({ message }) => message)
  }
}
