import type { ImConversation, ImConversationType, ImMessage } from '../im'

type Row = Omit<ImConversation, 'lastMessage'> & { listed: boolean }

/** The messages of one user in memory. What goes in and out is copied, as a store on disk would. */
export class FakeImStore {
  readonly #rows = new Map<string, Row>()
  /** By conversation, oldest first. */
  readonly #messages = new Map<string, ImMessage[]>()
  #lastId = 0

  /** Gives the message its id and a time that no other message of the conversation has. */
  add(message: ImMessage, counted: boolean): void {
    const { conversationType, targetId } = message
    const messages = this.#messagesOf(conversationType, targetId)
    message.id = ++this.#lastId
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
    const row = this.#row(conversationType, targetId)
    row.listed = true
    row.operationTime = Math.max(row.operationTime, message.sentTime)
    if (counted) row.unreadCount++
  }

  message(id: number): ImMessage | null {
    return structuredClone(this.#find(id) ?? null)
  }

  has(uid: string): boolean {
    return [...this.#messages.values()].some((messages) => messages.some((message) => message.uid === uid))
  }

  change(id: number, changes: Partial<ImMessage>): boolean {
    const message = this.#find(id)
    if (message) Object.assign(message, structuredClone(changes))
    return message !== undefined
  }

  history(type: ImConversationType, targetId: string, before: number, count: number): ImMessage[] {
    const messages = this.#messagesOf(type, targetId)
    const older = before > 0 ? messages.filter((message) => message.sentTime < before) : messages
    return structuredClone(older.slice(-count).reverse())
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

  #find(id: number): ImMessage | undefined {
    for (const messages of this.#messages.values()) {
      const found = messages.find((message) => message.id === id)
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
    const lastMessage = this.#messages.get(keyOf(row.type, row.targetId))?.at(-1) ?? null
    return structuredClone({ ...row, lastMessage })
  }
}

const keyOf = (type: ImConversationType, targetId: string) => `${type}:${targetId}`
