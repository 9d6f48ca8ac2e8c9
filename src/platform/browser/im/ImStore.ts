import { type DBSchema, type IDBPDatabase, type IDBPTransaction, openDB } from 'idb'
import { type ImConversation, type ImConversationType, ImError, type ImMessage } from '../../im'
import { log } from '../../log'
import { LeftPage } from '../LeftPage'
import { type ImStores, ImTransaction } from './ImTransaction'
import { type ConversationRow, conversationKey, type MessageRow } from './rows'

export const STORE_FAILED = 33002

export interface ImSchema extends DBSchema {
  messages: {
    key: number
    value: MessageRow
    indexes: { uid: string; place: [string, number]; unanswered: number; window: string }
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
  readonly #page = new LeftPage(() => this.close())

  private constructor(
    private readonly name: string,
    private readonly window: string,
  ) {}

  /** Opens a store. `window` is the id of the window that writes. */
  static async open(name: string, window = ''): Promise<ImStore> {
    const store = new ImStore(name, window)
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
    this.#db ??= openDB<ImSchema>(this.name, 3, {
      upgrade(db, version, _, transaction) {
        if (version < 1) createStores(db)
        if (version < 2) transaction.objectStore('messages').createIndex('unanswered', 'unanswered')
        if (version < 3) transaction.objectStore('messages').createIndex('window', 'window')
      },
      blocking: () => this.close(),
      terminated: forget,
    }).catch((error) => {
      forget()
      throw failure(error)
    })
    return this.#db
  }

  /** Runs several changes in one transaction: all of them happen or none. */
  change<T>(work: (transaction: ImTransaction) => Promise<T>): Promise<T> {
    return this.#run('readwrite', (transaction) => work(new ImTransaction(transaction, this.window)))
  }

  async #run<T, Mode extends 'readonly' | 'readwrite'>(
    mode: Mode,
    work: (transaction: IDBPTransaction<ImSchema, ImStores, Mode>) => Promise<T>,
  ): Promise<T> {
    for (;;) {
      await this.#page.shown
      const db = await this.#connect()
      const transaction = db.transaction(['messages', 'conversations', 'unread'], mode)
      this.#page.add(transaction)
      try {
        const result = await work(transaction)
        await transaction.done
        return result
      } catch (error) {
        transaction.done.catch(() => {})
        if (this.#page.hasGivenUp(transaction)) continue
        try {
          transaction.abort()
        } catch {
          // The transaction has ended already.
        }
        throw failure(error)
      }
    }
  }

  /** Reads conversations from before a time, newest first; 0 starts at the newest. */
  async conversations(types: ImConversationType[], before: number, count: number): Promise<ImConversation[]> {
    const pages = await this.#run('readonly', (stores) => {
      const places = stores.objectStore('conversations').index('place')
      return Promise.all(types.map((type) => places.getAll(olderThan(type, before), count)))
    })
    return pages.flat().map(conversationOf).sort(newestFirst).slice(0, count)
  }

  async conversation(type: ImConversationType, targetId: string): Promise<ImConversation | null> {
    const key = conversationKey(type, targetId)
    const row = await this.#run('readonly', (stores) => stores.objectStore('conversations').get(key))
    return row?.place ? conversationOf(row) : null
  }

  async marked(mark: 'unread' | 'blocked', types: ImConversationType[]): Promise<ImConversation[]> {
    const rows = await this.#run('readonly', (stores) => {
      const marked = stores.objectStore('conversations').index(mark)
      return Promise.all(types.map((type) => marked.getAll(type)))
    })
    return rows.flat().map(conversationOf).sort(newestFirst)
  }

  async unreadCount(types: ImConversationType[]): Promise<number> {
    const counts = await this.#run('readonly', (stores) =>
      Promise.all(types.map((type) => stores.objectStore('unread').get(type))),
    )
    return counts.reduce<number>((sum, count) => sum + (count ?? 0), 0)
  }

  /** Reads messages from before a time, newest first; 0 starts at the newest. */
  async history(
    type: ImConversationType,
    targetId: string,
    before: number,
    count: number,
  ): Promise<ImMessage[]> {
    const range = olderThan(conversationKey(type, targetId), before)
    const rows = await this.#run('readonly', (stores) =>
      stores.objectStore('messages').index('place').getAll(range, count),
    )
    return rows.map(messageOf)
  }

  async message(uid: string): Promise<ImMessage | null> {
    const row = await this.#run('readonly', (stores) => stores.objectStore('messages').index('uid').get(uid))
    return row ? messageOf(row) : null
  }

  /** The ids of the windows that are about to send something, or were when they were closed. */
  async sendingWindows(): Promise<Set<string>> {
    const rows = await this.#run('readonly', (stores) =>
      stores.objectStore('messages').index('window').getAll(),
    )
    return new Set(rows.map(({ window = '' }) => window))
  }

  /** The sent messages that the service has not answered. */
  async unanswered(): Promise<ImMessage[]> {
    const rows = await this.#run('readonly', (stores) =>
      stores.objectStore('messages').index('unanswered').getAll(),
    )
    return rows.map(messageOf)
  }
}

function failure(error: unknown): ImError {
  log.error('The message store failed', error)
  return new ImError(STORE_FAILED)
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

/**
 * The range of entries that are older than a time. Places hold negative times, so that the natural order is newest
 * first.
 */
function olderThan(key: string, before: number): IDBKeyRange {
  return IDBKeyRange.bound([key, before > 0 ? -before : -Infinity], [key, Infinity], before > 0)
}

/**
 * The message in a row. One that is "sending" though no window sends it is left from an earlier version of the app,
 * which did not note the window; it has failed.
 */
function messageOf({ id: _, place: __, unanswered, window, ...message }: MessageRow): ImMessage {
  const isLeft = message.sentStatus === 'sending' && !unanswered && window === undefined
  return isLeft ? { ...message, sentStatus: 'failed' } : message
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
