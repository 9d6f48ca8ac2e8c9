import { type DBSchema, type IDBPTransaction, wrap } from 'idb'
import {
  IM_STORE_FULL,
  type ImConversation,
  type ImConversationType,
  ImError,
  type ImMessage,
} from '../../im'
import { log } from '../../log'
import { Database } from '../Database'
import { type ImStores, ImTransaction } from './ImTransaction'
import { addUpUnread, isDeleted, readMessages } from './readMessages'
import { type ConversationRow, conversationKey, type MessageRow, olderThan } from './rows'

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
    indexes: { place: [string, number]; unread: string; blocked: string; deleted: number }
  }
  /**
   * The sum of the unread counts by conversation type. Adding up 2,000 rows after each message would be slow. It is missing
   * after a removal from a full disk, until the next message.
   */
  unread: { key: string; value: number }
}

/**
 * The messages of one user on this device. Several windows may use it at the same time: each change is one
 * transaction, and nothing is kept in memory between two of them.
 */
export class ImStore {
  readonly #database: Database

  private constructor(
    name: string,
    private readonly window: string,
  ) {
    this.#database = new Database(name, { version: 4, upgrade })
  }

  /** Opens a store. `window` is the id of the window that writes. */
  static async open(name: string, window = ''): Promise<ImStore> {
    const store = new ImStore(name, window)
    await store.#database.connect().catch(fail)
    return store
  }

  close(): void {
    this.#database.close()
  }

  /** Runs several changes in one transaction: all of them happen or none. */
  change<T>(work: (transaction: ImTransaction) => Promise<T>): Promise<T> {
    return this.#run('readwrite', (transaction) => work(new ImTransaction(transaction, this.window)))
  }

  #run<T, Mode extends 'readonly' | 'readwrite'>(
    mode: Mode,
    work: (transaction: IDBPTransaction<ImSchema, ImStores, Mode>) => Promise<T>,
  ): Promise<T> {
    return this.#database
      .run(['messages', 'conversations', 'unread'], mode, (transaction) => {
        const stores = wrap(transaction) as unknown as IDBPTransaction<ImSchema, ImStores, Mode>
        // The database waits for the end itself.
        stores.done.catch(() => {})
        return work(stores)
      })
      .catch(fail)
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
      Promise.all(
        types.map(
          async (type) => (await stores.objectStore('unread').get(type)) ?? addUpUnread(stores, type),
        ),
      ),
    )
    return counts.reduce((sum, count) => sum + count, 0)
  }

  /** Reads messages from before a time, newest first; 0 starts at the newest. */
  async history(
    type: ImConversationType,
    targetId: string,
    before: number,
    count: number,
  ): Promise<ImMessage[]> {
    const key = conversationKey(type, targetId)
    const rows = await this.#run('readonly', (stores) => readMessages(stores, key, before, count))
    return rows.map(messageOf)
  }

  async message(uid: string): Promise<ImMessage | null> {
    return this.#run('readonly', async (stores) => {
      const row = await stores.objectStore('messages').index('uid').get(uid)
      return row && !(await isDeleted(stores, row)) ? messageOf(row) : null
    })
  }

  /** The ids of the windows that are about to send something, or were when they were closed. */
  async sendingWindows(): Promise<Set<string>> {
    const rows = await this.#run('readonly', (stores) =>
      stores.objectStore('messages').index('window').getAll(),
    )
    return new Set(rows.map(({ window = '' }) => window))
  }

  /** The sent messages that the service has not answered, also those of deleted conversations. */
  async unanswered(): Promise<ImMessage[]> {
    const rows = await this.#run('readonly', (stores) =>
      stores.objectStore('messages').index('unanswered').getAll(),
    )
    return rows.map(messageOf)
  }
}

function fail(error: unknown): never {
  log.error('The message store failed', error)
  const isFull = error instanceof DOMException && error.name === 'QuotaExceededError'
  throw new ImError(isFull ? IM_STORE_FULL : STORE_FAILED)
}

/**
 * Apps of earlier versions go on with the same store, so an upgrade only adds, what is there keeps its meaning, and
 * whatever changes a row keeps the fields that it doesn't know.
 */
function upgrade(db: IDBDatabase, version: number, transaction: IDBTransaction): void {
  if (version < 1) createStores(db)
  const messages = transaction.objectStore('messages')
  if (version < 2) messages.createIndex('unanswered', 'unanswered')
  if (version < 3) messages.createIndex('window', 'window')
  if (version < 4) transaction.objectStore('conversations').createIndex('deleted', 'deletedUpTo')
}

function createStores(db: IDBDatabase): void {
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
 * The message in a row. One that is "sending" though no window sends it is left from an earlier version of the app,
 * which did not note the window; it has failed.
 */
function messageOf({
  id: _,
  place: __,
  unlisted: ___,
  unanswered,
  window,
  ...message
}: MessageRow): ImMessage {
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
