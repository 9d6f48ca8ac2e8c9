import { type DBSchema, type IDBPDatabase, openDB } from 'idb'
import type { ImConversation, ImConversationType, ImMessage } from '../../im'
import { ImTransaction } from './ImTransaction'
import { type ConversationRow, conversationKey, type MessageRow } from './rows'

export interface ImSchema extends DBSchema {
  messages: {
    key: number
    value: MessageRow
    indexes: { uid: string; place: [string, number]; unanswered: number }
  }
  conversations: {
    key: string
    value: ConversationRow
    indexes: { place: [string, number]; unread: string; blocked: string }
  }
  /** The sum of the unread counts by conversation type. Adding up 2,000 rows after each message would be slow. */
  unread: { key: string; value: number }
}

/**
 * The messages of one user on this device. Several windows may use it at the same time: each change is one
 * transaction, and nothing is kept in memory between two of them.
 */
export class ImStore {
  #db: Promise<IDBPDatabase<ImSchema>> | null = null

  private constructor(private readonly name: string) {}

  static async open(name: string): Promise<ImStore> {
    const store = new ImStore(name)
    await store.#connect()
    return store
  }

  close(): void {
    this.#db?.then((db) => db.close()).catch(() => {})
    this.#db = null
  }

  /** Opens the database again when the browser has closed it, as after clearing its data. */
  #connect(): Promise<IDBPDatabase<ImSchema>> {
    const forget = () => {
      this.#db = null
    }
    this.#db ??= openDB<ImSchema>(this.name, 2, {
      upgrade(db, version, _, transaction) {
        if (version < 1) createStores(db)
        if (version < 2) transaction.objectStore('messages').createIndex('unanswered', 'unanswered')
      },
      blocking: () => this.close(),
      terminated: forget,
    }).catch((error) => {
      forget()
      throw error
    })
    return this.#db
  }

  /** Runs changes together: all of them happen or none. */
  async change<T>(work: (transaction: ImTransaction) => Promise<T>): Promise<T> {
    const db = await this.#connect()
    const transaction = db.transaction(['messages', 'conversations', 'unread'], 'readwrite')
    try {
      const result = await work(new ImTransaction(transaction))
      await transaction.done
      return result
    } catch (error) {
      transaction.done.catch(() => {})
      try {
        transaction.abort()
      } catch {
        // It has ended already.
      }
      throw error
    }
  }

  /** Newest first, before a time; 0 starts at the newest. */
  async conversations(types: ImConversationType[], before: number, count: number): Promise<ImConversation[]> {
    const db = await this.#connect()
    const pages = await Promise.all(
      types.map((type) => db.getAllFromIndex('conversations', 'place', olderThan(type, before), count)),
    )
    return pages.flat().map(conversationOf).sort(newestFirst).slice(0, count)
  }

  async conversation(type: ImConversationType, targetId: string): Promise<ImConversation | null> {
    const db = await this.#connect()
    const row = await db.get('conversations', conversationKey(type, targetId))
    return row?.place ? conversationOf(row) : null
  }

  async marked(mark: 'unread' | 'blocked', types: ImConversationType[]): Promise<ImConversation[]> {
    const db = await this.#connect()
    const rows = await Promise.all(types.map((type) => db.getAllFromIndex('conversations', mark, type)))
    return rows.flat().map(conversationOf).sort(newestFirst)
  }

  async unreadCount(types: ImConversationType[]): Promise<number> {
    const db = await this.#connect()
    const counts = await Promise.all(types.map((type) => db.get('unread', type)))
    return counts.reduce<number>((sum, count) => sum + (count ?? 0), 0)
  }

  /** Newest first, before a time; 0 starts at the newest. */
  async history(
    type: ImConversationType,
    targetId: string,
    before: number,
    count: number,
  ): Promise<ImMessage[]> {
    const range = olderThan(conversationKey(type, targetId), before)
    const db = await this.#connect()
    return (await db.getAllFromIndex('messages', 'place', range, count)).map(messageOf)
  }

  async message(uid: string): Promise<ImMessage | null> {
    const db = await this.#connect()
    const row = await db.getFromIndex('messages', 'uid', uid)
    return row ? messageOf(row) : null
  }

  /** Sent messages that the service has not answered. */
  async unanswered(): Promise<ImMessage[]> {
    const db = await this.#connect()
    return (await db.getAllFromIndex('messages', 'unanswered')).map(messageOf)
  }
}

function createStores(db: IDBPDatabase<ImSchema>): void {
  const messages = db.createObjectStore('messages', { keyPath: 'id', autoIncrement: true })
  messages.createIndex('uid', 'uid', { unique: true })
  messages.createIndex('place', 'place', { unique: true })
  const conversations = db.createObjectStore('conversations', { keyPath: 'key' })
  conversations.createIndex('place', 'place')
  conversations.createIndex('unread', 'unread')
  conversations.createIndex('blocked', 'blockedType')
  db.createObjectStore('unread')
}

/** Places hold negative times, so that the natural order is newest first. */
function olderThan(key: string, before: number): IDBKeyRange {
  return IDBKeyRange.bound([key, before > 0 ? -before : -Infinity], [key, Infinity], before > 0)
}

/** A message that is "sending" but was never sent: the app has been closed before it came to that. */
function messageOf({ id: _, place: __, unanswered, ...message }: MessageRow): ImMessage {
  return message.sentStatus === 'sending' && !unanswered ? { ...message, sentStatus: 'failed' } : message
}

function conversationOf(row: ConversationRow): ImConversation {
  return {
    type: row.type,
    targetId: row.targetId,
    channelId: '',
    unreadCount: row.unreadCount,
    top: row.top,
    blocked: row.blockedType !== undefined,
    operationTime: row.operationTime,
    lastMessage: row.lastMessage && messageOf(row.lastMessage),
  }
}

const newestFirst = (a: ImConversation, b: ImConversation) => b.operationTime - a.operationTime
