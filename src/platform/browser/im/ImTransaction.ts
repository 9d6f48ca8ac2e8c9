import type { IDBPTransaction } from 'idb'
import type { ImConversationType, ImMessage, ImMessageChange } from '../../im'
import { withChange } from '../../imMessages'
import type { ImSchema } from './ImStore'
import { addUpUnread, isDeleted, readIds, readMessages } from './readMessages'
import { type ConversationRow, conversationKey, type MessageRow, olderThan } from './rows'

export type ImStores = ['messages', 'conversations', 'unread']

/** The number of deleted uids that a conversation remembers; the service repeats only recent messages. */
const REPEATED = 100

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
    readonly stores: IDBPTransaction<ImSchema, ImStores, 'readwrite'>,
    /** The id of the window that makes the changes. */
    private readonly window: string,
  ) {
    this.#messages = stores.objectStore('messages')
    this.#conversations = stores.objectStore('conversations')
    this.#unread = stores.objectStore('unread')
  }

  /**
   * Stores the messages whose uid is new. If another message has the same time, the new one gets a later time. Messages
   * that are not `isListed` leave their conversation's row as it is.
   */
  async add(
    messages: ImMessage[],
    raisesUnread: (message: ImMessage) => boolean,
    isListed = true,
  ): Promise<void> {
    const known = await Promise.all(messages.map(({ uid }) => this.#messages.index('uid').getKey(uid)))
    const deleted = await this.#deletedUids(messages)
    const fresh = new Map<string, ImMessage>()
    messages.forEach((message, each) => {
      const { uid } = message
      if (known[each] === undefined && !deleted.has(uid) && !fresh.has(uid)) fresh.set(uid, message)
    })
    const byConversation = new Map<string, ImMessage[]>()
    for (const message of fresh.values()) {
      const group = byConversation.get(keyOf(message))
      if (group) group.push(message)
      else byConversation.set(keyOf(message), [message])
    }
    await Promise.all([...byConversation.values()].map((group) => this.#findTimes(group)))
    await Promise.all(
      [...fresh.values()].map((message) => this.#messages.add(this.#rowOf(message, isListed))),
    )
    if (!isListed) return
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
    if (await isDeleted(this.stores, before)) {
      // The conversation was deleted while the message was on its way. It still has to arrive, but nobody sees it here.
      if (isOnItsWay(row)) await this.#messages.put(placed(row))
      else await this.#messages.delete(before.id!)
      return before.unanswered === 1
    }
    await this.#messages.put(placed(row))
    await this.#changeConversations([row], async (conversation) => {
      if (isMoved) {
        conversation.lastMessage = await this.#newest(conversation.key)
        // The message may have had a time that is yet to come, and its conversation with it.
        conversation.operationTime = conversation.lastMessage?.sentTime ?? conversation.operationTime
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

  async clearUnread(target: Target, until: number): Promise<void> {
    const key = keyOf(target)
    await this.#changeConversations([target], async (row) => {
      const later = IDBKeyRange.bound([key, -Infinity], [key, -until], false, true)
      const newer = until < row.operationTime ? await readIds(this.stores, key, later) : []
      row.unreadCount = Math.min(row.unreadCount, newer.length)
    })
  }

  /** Removes a conversation from the list. Its messages stay, and the next message brings it back. */
  removeConversation(target: Target): Promise<void> {
    return this.#changeConversations([target], leaveList)
  }

  /**
   * Removes those conversations that are silent: not pinned, without unread messages, and without any change since a
   * time. Gives the removed ones.
   */
  async removeSilent<T extends Target>(targets: T[], since: number): Promise<T[]> {
    const removed = new Set<string>()
    await this.#changeConversations(targets, (row) => {
      if (row.top || row.unreadCount > 0 || row.operationTime > since) return
      leaveList(row)
      removed.add(row.key)
    })
    return targets.filter((target) => removed.has(keyOf(target)))
  }

  /**
   * Removes a conversation with its messages, and gives the time of the newest. Nobody can read them from now on;
   * `ImSweeper` takes them from the disk.
   */
  async deleteConversation(target: Target): Promise<number> {
    const last = await this.#messages.openKeyCursor(null, 'prev')
    const newest = await readMessages(this.stores, keyOf(target), 0, REPEATED)
    const received = newest.filter(({ direction }) => direction === 'receive').map(({ uid }) => uid)
    await this.#changeConversations([target], (row) => {
      leaveList(row)
      row.lastMessage = null
      row.operationTime = 0
      row.deletedUpTo = last?.primaryKey ?? 0
      row.deletedUids = [...received, ...(row.deletedUids ?? [])].slice(0, REPEATED)
    })
    return newest[0]?.sentTime ?? 0
  }

  /**
   * Removes a conversation with its messages from the disk at once, and gives the time of the newest. A full disk takes
   * this alone, since nothing is written: so nothing of the conversation is remembered, not even that it was muted.
   */
  async eraseConversation(target: Target): Promise<number> {
    const key = keyOf(target)
    const [newest] = await readMessages(this.stores, key, 0, 1)
    const ids = await this.#messages.index('place').getAllKeys(olderThan(key, 0))
    await Promise.all([
      ...ids.map((id) => this.#messages.delete(id)),
      this.#conversations.delete(key),
      this.#unread.delete(target.conversationType),
    ])
    return newest?.sentTime ?? 0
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
      if (count === 0) continue
      const before = await this.#unread.get(type)
      const sum = before === undefined ? await addUpUnread(this.stores, type) : before + count
      await this.#unread.put(sum, type)
    }
  }

  #rowOf(message: ImMessage, isListed = true): MessageRow {
    return {
      ...placed(message),
      ...(message.sentStatus === 'sending' && { window: this.window }),
      ...(!isListed && { unlisted: true as const }),
    }
  }

  /** The uids of deleted messages in the conversations of these messages. */
  async #deletedUids(messages: ImMessage[]): Promise<Set<string>> {
    const keys = [...new Set(messages.map(keyOf))]
    const rows = await Promise.all(keys.map((key) => this.#conversations.get(key)))
    return new Set(rows.flatMap((row) => row?.deletedUids ?? []))
  }

  /** Reads the newest message that the list of conversations knows of. */
  async #newest(key: string): Promise<MessageRow | null> {
    for (let count = 10; ; count *= 10) {
      const rows = await readMessages(this.stores, key, 0, count)
      const newest = rows.find(({ unlisted }) => !unlisted)
      if (newest || rows.length < count) return newest ?? null
    }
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

/** Whether a window is about to send the message, or the service has not answered it. */
const isOnItsWay = ({ unanswered, window }: MessageRow) => unanswered === 1 || window !== undefined

function leaveList(row: ConversationRow): void {
  delete row.place
  row.unreadCount = 0
  row.top = false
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
