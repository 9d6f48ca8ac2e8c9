import type { IDBPTransaction } from 'idb'
import type { ImConversationType, ImMessage, ImMessageChange } from '../../im'
import { withChange } from '../../imMessages'
import type { ImSchema } from './ImStore'
import { type ConversationRow, conversationKey, type MessageRow } from './rows'

export type ImStores = ['messages', 'conversations', 'unread']

interface Target {
  conversationType: ImConversationType
  targetId: string
}

/** The changes that one transaction of the store can make. */
export class ImTransaction {
  readonly #messages
  readonly #conversations
  readonly #unread

  constructor(
    transaction: IDBPTransaction<ImSchema, ImStores, 'readwrite'>,
    /** The id of the window that makes the changes. */
    private readonly window: string,
  ) {
    this.#messages = transaction.objectStore('messages')
    this.#conversations = transaction.objectStore('conversations')
    this.#unread = transaction.objectStore('unread')
  }

  /** Stores the messages whose uid is new. If another message has the same time, the new one gets a later time. */
  async add(messages: ImMessage[], raisesUnread: (message: ImMessage) => boolean): Promise<void> {
    const known = await Promise.all(messages.map(({ uid }) => this.#messages.index('uid').getKey(uid)))
    const fresh = new Map<string, ImMessage>()
    messages.forEach((message, each) => {
      if (known[each] === undefined && !fresh.has(message.uid)) fresh.set(message.uid, message)
    })
    const byConversation = new Map<string, ImMessage[]>()
    for (const message of fresh.values()) {
      const group = byConversation.get(keyOf(message))
      if (group) group.push(message)
      else byConversation.set(keyOf(message), [message])
    }
    await Promise.all([...byConversation.values()].map((group) => this.#findTimes(group)))
    await Promise.all([...fresh.values()].map((message) => this.#messages.add(this.#rowOf(message))))
    await this.#changeConversations(
      [...byConversation.values()].map((group) => group[0]!),
      (row) => {
        for (const message of byConversation.get(row.key)!) {
          if (message.sentTime >= (row.lastMessage?.sentTime ?? 0)) row.lastMessage = this.#rowOf(message)
          if (raisesUnread(message)) row.unreadCount++
          row.operationTime = Math.max(row.operationTime, message.sentTime)
        }
        row.place = [row.type, -row.operationTime]
      },
    )
  }

  /**
   * Changes a message, if it is stored. `isUnanswered` sets or removes the mark that the service has not answered. True
   * when the message had that mark before.
   */
  async changeMessage(uid: string, change: ImMessageChange, isUnanswered?: boolean): Promise<boolean> {
    const before = await this.#messages.index('uid').get(uid)
    if (!before) return false
    const row = withChange(before, change)
    if (isUnanswered) row.unanswered = 1
    else if (isUnanswered === false) delete row.unanswered
    if (row.sentStatus !== 'sending' || row.unanswered) delete row.window
    else if (change.sentStatus) row.window = this.window
    const isMoved = row.sentTime !== before.sentTime
    if (isMoved) await this.#findTime(row)
    await this.#messages.put(placed(row))
    await this.#changeConversations([row], async (conversation) => {
      if (isMoved) {
        conversation.lastMessage = await this.#newest(conversation.key)
        // The message may have had a time that is yet to come, and its conversation with it.
        conversation.operationTime = conversation.lastMessage?.sentTime ?? row.sentTime
      } else if (conversation.lastMessage?.uid === uid) conversation.lastMessage = row
      if (conversation.place) conversation.place = [conversation.type, -conversation.operationTime]
    })
    return before.unanswered === 1
  }

  /** Marks the messages as failed that a window was about to send when it was closed, and gives them. */
  async failLeftBy(window: string): Promise<ImMessage[]> {
    const left = await this.#messages.index('window').getAll(window)
    for (const { uid } of left) await this.changeMessage(uid, { sentStatus: 'failed' })
    return left
  }

  /** Deletes messages and gives their conversations. */
  async deleteMessages(uids: string[]): Promise<Target[]> {
    const rows = (await Promise.all(uids.map((uid) => this.#messages.index('uid').get(uid)))).filter(
      (row) => row !== undefined,
    )
    await Promise.all(rows.map((row) => this.#messages.delete(row.id!)))
    const touched = new Map(
      rows.map(({ place, conversationType, targetId }) => [place[0], { conversationType, targetId }]),
    )
    await this.#changeConversations([...touched.values()], async (row) => {
      row.lastMessage = await this.#newest(row.key)
    })
    return [...touched.values()]
  }

  /** Deletes the messages of a conversation up to a time; 0 deletes all. */
  async clearMessages(target: Target, until: number): Promise<void> {
    const key = keyOf(target)
    const range = IDBKeyRange.bound([key, until > 0 ? -until : -Infinity], [key, Infinity])
    const ids = await this.#messages.index('place').getAllKeys(range)
    await Promise.all(ids.map((id) => this.#messages.delete(id)))
    await this.#changeConversations([target], async (row) => {
      row.lastMessage = await this.#newest(key)
    })
  }

  async clearUnread(target: Target, until: number): Promise<void> {
    const key = keyOf(target)
    await this.#changeConversations([target], async (row) => {
      const later = IDBKeyRange.bound([key, -Infinity], [key, -until], false, true)
      const newer = until < row.operationTime ? await this.#messages.index('place').count(later) : 0
      row.unreadCount = Math.min(row.unreadCount, newer)
    })
  }

  /** Removes a conversation from the list. Its messages stay, and the next message brings it back. */
  removeConversation(target: Target): Promise<void> {
    return this.#changeConversations([target], (row) => {
      delete row.place
      row.unreadCount = 0
      row.top = false
    })
  }

  mark(target: Target, marks: { top?: boolean; blocked?: boolean }): Promise<void> {
    return this.#changeConversations([target], (row) => {
      row.top = marks.top ?? row.top
      if (marks.blocked === true) row.blockedType = row.type
      if (marks.blocked === false) delete row.blockedType
    })
  }

  /** Changes the rows of conversations, and updates the sums of unread messages. Each target may be given once. */
  async #changeConversations(
    targets: Target[],
    change: (row: ConversationRow) => Promise<void> | void,
  ): Promise<void> {
    const added = new Map<ImConversationType, number>()
    await Promise.all(
      targets.map(async (target) => {
        const row = (await this.#conversations.get(keyOf(target))) ?? emptyRow(target)
        const before = row.unreadCount
        await change(row)
        if (row.unreadCount > 0) row.unread = row.type
        else delete row.unread
        added.set(row.type, (added.get(row.type) ?? 0) + row.unreadCount - before)
        await this.#conversations.put(row)
      }),
    )
    for (const [type, count] of added) {
      if (count !== 0) await this.#unread.put(((await this.#unread.get(type)) ?? 0) + count, type)
    }
  }

  #rowOf(message: ImMessage): MessageRow {
    return { ...placed(message), ...(message.sentStatus === 'sending' && { window: this.window }) }
  }

  async #newest(key: string): Promise<MessageRow | null> {
    const range = IDBKeyRange.bound([key, -Infinity], [key, Infinity])
    return (await this.#messages.index('place').get(range)) ?? null
  }

  /**
   * Gives new messages of one conversation their times. A message that gets a later time doesn't overtake the others.
   */
  async #findTimes(messages: ImMessage[]): Promise<void> {
    let last = 0
    for (const message of messages.sort((a, b) => a.sentTime - b.sentTime)) {
      message.sentTime = Math.max(message.sentTime, last + 1)
      await this.#findTime(message)
      last = message.sentTime
    }
  }

  /** Gives the message the next time, in ms, that no stored message of its conversation has. */
  async #findTime(message: ImMessage): Promise<void> {
    const key = keyOf(message)
    for (; ; message.sentTime++) {
      const other = await this.#messages.index('place').get([key, -message.sentTime])
      if (other === undefined || other.uid === message.uid) return
    }
  }
}

/** Adds a message's place in its conversation. */
function placed<M extends ImMessage>(message: M): M & Pick<MessageRow, 'place'> {
  return { ...message, place: [keyOf(message), -message.sentTime] }
}

function keyOf({ conversationType, targetId }: Target): string {
  return conversationKey(conversationType, targetId)
}

function emptyRow(target: Target): ConversationRow {
  return {
    key: keyOf(target),
    type: target.conversationType,
    targetId: target.targetId,
    unreadCount: 0,
    top: false,
    operationTime: 0,
    lastMessage: null,
  }
}
