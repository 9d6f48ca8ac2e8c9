import type { ImConversation, ImConversationType, ImMessage, ImMessageChange } from '../im'
import { withChange } from '../imMessages'

type Row = Omit<ImConversation, 'lastMessage'> & { listed: boolean }

/** The messages of one user in memory. Messages are copied on their way in and out, as by a store on disk. */
export class FakeImStore {
  readonly #rows = new Map<string, Row>()
  /** The messages by conversation, the oldest first. */
  readonly #messages = new Map<string, ImMessage[]>()
  /** The uids of sent messages that the service has not answered. */
  readonly #unanswered = new Set<string>()
  /** The uids of the messages that the list of conversations knows nothing of. */
  readonly #unlisted = new Set<string>()

  /** Stores a message that is new, and gives it a time that no other message of the conversation has. */
  add(message: ImMessage, counted: boolean, isListed = true): void {
    const { conversationType, targetId } = message
    if (this.#find(message.uid)) return
    const messages = this.#messagesOf(conversationType, targetId)
    let place = messages.length
    while (place > 0 && messages[place - 1]!.sentTime > message.sentTime) place--
    if (messages[place - 1]?.sentTime === message.sentTime) {
      message.sentTime++
      while (messages[place]?.sentTime === message.sentTime) {
        message.sentTime++
        place++
      }
    }
    messages.splice(place, 0, structuredClone(message))
    if (!isListed) {
      this.#unlisted.add(message.uid)
      return
    }
    const row = this.#row(conversationType, targetId)
    row.listed = true
    row.operationTime = Math.max(row.operationTime, message.sentTime)
    if (counted) row.unreadCount++
  }

  message(uid: string): ImMessage | null {
    const message = this.#find(uid)
    return message ? this.#read(message) : null
  }

  has(uid: string): boolean {
    return this.#find(uid) !== undefined
  }

  change(uid: string, change: ImMessageChange, isUnanswered?: boolean): void {
    const message = this.#find(uid)
    if (!message) return
    Object.assign(message, withChange(message, structuredClone(change)))
    if (isUnanswered) this.#unanswered.add(uid)
    else if (isUnanswered === false) this.#unanswered.delete(uid)
    const messages = this.#messagesOf(message.conversationType, message.targetId)
    messages.sort((a, b) => a.sentTime - b.sentTime)
    const row = this.#row(message.conversationType, message.targetId)
    if (change.sentTime) row.operationTime = this.#lastOf(row)?.sentTime ?? row.operationTime
  }

  isUnanswered(uid: string): boolean {
    return this.#unanswered.has(uid)
  }

  /** The unanswered messages, the oldest first. */
  unanswered(): ImMessage[] {
    const all = [...this.#unanswered].flatMap((uid) => this.message(uid) ?? [])
    return all.sort((a, b) => a.sentTime - b.sentTime)
  }

  history(type: ImConversationType, targetId: string, before: number, count: number): ImMessage[] {
    const messages = this.#messagesOf(type, targetId)
    const older = before > 0 ? messages.filter((message) => message.sentTime < before) : messages
    return older
      .slice(-count)
      .reverse()
      .map((message) => this.#read(message))
  }

  conversations(types: ImConversationType[]): ImConversation[] {
    return [...this.#rows.values()]
      .filter((row) => row.listed && types.includes(row.type))
      .sort((a, b) => b.operationTime - a.operationTime)
      .map((row) => this.#view(row))
  }

  conversation(type: ImConversationType, targetId: string): ImConversation | null {
    const row = this.#rows.get(keyOf(type, targetId))
    return row?.listed ? this.#view(row) : null
  }

  changeConversation(type: ImConversationType, targetId: string, changes: Partial<Row>): void {
    Object.assign(this.#row(type, targetId), changes)
  }

  deleteMessages(gone: (message: ImMessage) => boolean): void {
    for (const [key, messages] of this.#messages) {
      this.#messages.set(
        key,
        messages.filter((message) => !gone(message)),
      )
    }
  }

  /** A copy of a message. One that is "sending" but was never sent has failed. */
  #read(message: ImMessage): ImMessage {
    const isAbandoned = message.sentStatus === 'sending' && !this.#unanswered.has(message.uid)
    return { ...structuredClone(message), ...(isAbandoned && { sentStatus: 'failed' }) }
  }

  #find(uid: string): ImMessage | undefined {
    for (const messages of this.#messages.values()) {
      const found = messages.find((message) => message.uid === uid)
      if (found) return found
    }
  }

  #messagesOf(type: ImConversationType, targetId: string): ImMessage[] {
    const key = keyOf(type, targetId)
    const messages = this.#messages.get(key) ?? []
    this.#messages.set(key, messages)
    return messages
  }

  #row(type: ImConversationType, targetId: string): Row {
    const key = keyOf(type, targetId)
    const row = this.#rows.get(key) ?? {
      type,
      targetId,
      channelId: '',
      unreadCount: 0,
      top: false,
      blocked: false,
      operationTime: 0,
      listed: false,
    }
    this.#rows.set(key, row)
    return row
  }

  #view({ listed: _, ...row }: Row): ImConversation {
    return structuredClone({ ...row, lastMessage: this.#lastOf(row) })
  }

  #lastOf({ type, targetId }: Pick<Row, 'type' | 'targetId'>): ImMessage | null {
    return this.#messagesOf(type, targetId).findLast(({ uid }) => !this.#unlisted.has(uid)) ?? null
  }
}

const keyOf = (type: ImConversationType, targetId: string) => `${type}:${targetId}`
