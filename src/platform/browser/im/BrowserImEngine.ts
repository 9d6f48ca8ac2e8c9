import {
  IM_ALREADY_CONNECTED,
  IM_OK,
  IM_TOKEN_INVALID,
  type ImAnswer,
  type ImContent,
  type ImConversationType,
  type ImEngine,
  type ImMessage,
  type ImStatus,
} from '../../im'
import { imMessage, raisesUnread } from '../../imMessages'
import { log } from '../../log'
import { randomId } from '../../randomId'
import { ImConnection } from './ImConnection'
import { ImInbox } from './ImInbox'
import { NOT_CONNECTED } from './ImOutbox'
import { ImSender, STORE_FAILED } from './ImSender'
import { ImStore } from './ImStore'
import type { ImTransaction } from './ImTransaction'
import { KnownUser } from './KnownUser'
import { IM_PATH, type ServiceFrame, type WireMessage } from './protocol'

/** No user's store is open: nobody has connected, or the service has not said yet whose token it is. */
const NOT_OPEN = 33001
const CONNECT_TIMED_OUT = 31000
const KICKED = 31010

export interface ImEngineOptions {
  /** Where the messaging service is, such as "http://127.0.0.1:8787". */
  serviceUrl: string
  storeName(userId: string): string
  /** The bytes behind a local path. */
  readFile(path: string): Promise<Blob | null>
  memory?: Pick<Storage, 'getItem' | 'setItem'> | null
  WebSocket?: typeof WebSocket
}

/** What belongs to the user whose token was accepted last. */
interface Account {
  userId: string
  store: Promise<ImStore>
  inbox: ImInbox
}

export class BrowserImEngine implements ImEngine {
  status: ImStatus = 'unconnected'
  onStatusChanged: ImEngine['onStatusChanged'] = null
  onMessageReceived: ImEngine['onMessageReceived'] = null
  /** Never called: the service takes no message back. */
  onMessageRecalled: ImEngine['onMessageRecalled'] = null

  readonly #connection: ImConnection
  readonly #sender: ImSender
  readonly #knownUser: KnownUser
  readonly #countedTypes = new Map<string, boolean>()
  readonly #delivered = new Set<string>()
  #token = ''
  #account: Account | null = null
  #endConnect: ((code: number) => void) | null = null
  #databaseOpened: ((code: number) => void) | null = null
  /** How far the clock of the service is ahead, in ms. */
  #clockLead = 0

  constructor(private readonly options: ImEngineOptions) {
    const address = () => new URL(IM_PATH, options.serviceUrl.replace(/^http/, 'ws')).href
    this.#connection = new ImConnection(address, options.WebSocket ?? WebSocket, {
      status: (status) => this.#statusChanged(status),
      welcome: async ({ userId, time }) => {
        this.#clockLead = time - Date.now()
        this.#knownUser.remember(this.#token, userId)
        await this.#open(userId).store.catch(() => {})
      },
      frame: (frame) => this.#receive(frame),
    })
    this.#sender = new ImSender((frame) => this.#connection.send(frame), options.readFile)
    this.#knownUser = new KnownUser(options.memory ?? null)
  }

  /** The network or the page has changed: looks after the connection now. */
  wake(): void {
    this.#connection.wake()
  }

  registerMessageType(objectName: string, { counted }: { counted: boolean }): number {
    this.#countedTypes.set(objectName, counted)
    return IM_OK
  }

  connect(token: string, timeoutSeconds: number, callbacks: Parameters<ImEngine['connect']>[2]): void {
    if (this.status === 'connected' || this.#endConnect) {
      queueMicrotask(() => callbacks.connected(IM_ALREADY_CONNECTED, ''))
      return
    }
    const limit = setTimeout(() => this.#endConnect?.(CONNECT_TIMED_OUT), timeoutSeconds * 1000)
    this.#endConnect = (code) => {
      clearTimeout(limit)
      this.#endConnect = null
      callbacks.connected(code, code === IM_OK ? (this.#account?.userId ?? '') : '')
    }
    this.#databaseOpened = callbacks.databaseOpened
    this.#token = token
    const userId = this.#knownUser.of(token)
    if (userId !== this.#account?.userId) this.#closeAccount()
    if (userId) this.#open(userId)
    this.#connection.open(token)
  }

  disconnect(_options: { receivePush: boolean }): void {
    this.#connection.close()
    this.#sender.giveUp()
    this.#closeAccount()
    this.#endConnect?.(NOT_CONNECTED)
    if (this.status !== 'unconnected') this.#statusChanged('unconnected')
  }

  readonly getConversations: ImEngine['getConversations'] = (types, startTime, count, answer) =>
    this.#read(answer, null, (store) => store.conversations(types, startTime, count))

  readonly getConversation: ImEngine['getConversation'] = (type, targetId, answer) =>
    this.#read(answer, null, (store) => store.conversation(type, targetId))

  readonly getBlockedConversations: ImEngine['getBlockedConversations'] = (types, answer) =>
    this.#read(answer, null, (store) => store.marked('blocked', types))

  readonly getUnreadConversations: ImEngine['getUnreadConversations'] = (types, answer) =>
    this.#read(answer, null, (store) => store.marked('unread', types))

  readonly getTotalUnreadCount: ImEngine['getTotalUnreadCount'] = (types, answer) =>
    this.#read(answer, 0, (store) => store.unreadCount(types))

  readonly getHistory: ImEngine['getHistory'] = (type, targetId, before, count, answer) =>
    this.#read(answer, null, (store) => store.history(type, targetId, before, count))

  readonly getMessage: ImEngine['getMessage'] = (id, answer) =>
    this.#read(answer, null, (store) => store.message(id))

  readonly removeConversation: ImEngine['removeConversation'] = (conversationType, targetId, answer) =>
    this.#change(answer, (store) => store.removeConversation({ conversationType, targetId }))

  readonly setConversationTop: ImEngine['setConversationTop'] = (conversationType, targetId, top, answer) =>
    this.#change(answer, (store) => store.mark({ conversationType, targetId }, { top }))

  readonly setNotificationBlocked: ImEngine['setNotificationBlocked'] = (
    conversationType,
    targetId,
    blocked,
    answer,
  ) => this.#change(answer, (store) => store.mark({ conversationType, targetId }, { blocked }))

  readonly clearUnread: ImEngine['clearUnread'] = (conversationType, targetId, until, answer) =>
    this.#change(answer, (store) => store.clearUnread({ conversationType, targetId }, until))

  readonly clearMessages: ImEngine['clearMessages'] = (conversationType, targetId, until, answer) =>
    this.#change(answer, (store) => store.clearMessages({ conversationType, targetId }, until))

  readonly deleteMessages: ImEngine['deleteMessages'] = (ids, answer) =>
    this.#change(answer, (store) => store.deleteMessages(ids))

  readonly setMessageExtra: ImEngine['setMessageExtra'] = (id, localExtra, answer) =>
    this.#change(answer, (store) => store.changeMessage(id, { localExtra }))

  createMessage(type: ImConversationType, targetId: string, content: ImContent): ImMessage | null {
    try {
      // As it will be after the journey: what is no JSON must not reach the store either.
      const plain = JSON.parse(JSON.stringify(content)) as ImContent
      const senderUserId = this.#account?.userId ?? ''
      return imMessage({ conversationType: type, targetId, content: plain, senderUserId })
    } catch (error) {
      log.error('A message cannot be made of this content', error)
      return null
    }
  }

  send(message: ImMessage, callbacks: Parameters<ImEngine['send']>[1]): number {
    if (!this.#account) return NOT_OPEN
    this.#stamp(message)
    void this.#sender.send(message, this.#account.store, callbacks)
    return IM_OK
  }

  insert(message: ImMessage, answer: ImAnswer<ImMessage | null>): number {
    if (!this.#account) return NOT_OPEN
    this.#stamp(message)
    this.#change(
      (code) => answer(code, code === IM_OK ? message : null),
      (store) => store.add([message], (each) => raisesUnread(each, this.#countedTypes)),
    )
    return IM_OK
  }

  #stamp(message: ImMessage): void {
    message.uid ||= randomId()
    message.sentTime ||= Date.now() + this.#clockLead
  }

  #statusChanged(status: ImStatus): void {
    this.status = status
    this.onStatusChanged?.(status)
    if (status === 'connected') {
      this.#sender.resume()
      this.#endConnect?.(IM_OK)
    } else if (status === 'tokenIncorrect') {
      this.#endConnect?.(IM_TOKEN_INVALID)
    } else if (status === 'kickedOffline') {
      this.#sender.giveUp()
      this.#endConnect?.(KICKED)
    }
  }

  #receive(frame: ServiceFrame): void {
    if (frame.type === 'messages') this.#account?.inbox.add(frame.messages)
    else this.#sender.answered(frame)
  }

  #open(userId: string): Account {
    if (this.#account?.userId === userId) return this.#account
    this.#closeAccount()
    const store = ImStore.open(this.options.storeName(userId))
    const inbox = new ImInbox(
      {
        read: (message) => this.#received(message),
        store: async (messages) => {
          const opened = await store
          await opened.change((change) =>
            change.add(messages, (each) => raisesUnread(each, this.#countedTypes)),
          )
        },
        confirm: (uids) => void this.#connection.send({ type: 'got', uids }),
        deliver: (message, count) => this.onMessageReceived?.(message, { count, offline: message.offline }),
      },
      this.#delivered,
    )
    this.#account = { userId, store, inbox }
    const opened = this.#databaseOpened
    this.#databaseOpened = null
    store.then(
      () => opened?.(IM_OK),
      (error) => {
        log.error('The message store cannot be opened', error)
        opened?.(STORE_FAILED)
      },
    )
    return this.#account
  }

  #closeAccount(): void {
    const account = this.#account
    this.#account = null
    account?.inbox.stop()
    account?.store.then((store) => store.close()).catch(() => {})
  }

  #received({ transient: _, ...message }: WireMessage): ImMessage {
    const { content } = message
    const unknown = content.kind === 'custom' && !this.#countedTypes.has(content.objectName)
    return imMessage({
      ...message,
      direction: 'receive',
      sentStatus: 'received',
      receivedTime: Date.now() + this.#clockLead,
      content: unknown
        ? { kind: 'unknown', objectName: content.objectName, rawData: JSON.stringify(content.fields) }
        : content,
    })
  }

  #read<T>(answer: ImAnswer<T>, otherwise: T, read: (store: ImStore) => Promise<T>): void {
    if (!this.#account) {
      queueMicrotask(() => answer(NOT_OPEN, otherwise))
      return
    }
    this.#account.store.then(read).then(
      (value) => answer(IM_OK, value),
      (error) => {
        log.error('The message store cannot be read', error)
        answer(STORE_FAILED, otherwise)
      },
    )
  }

  #change(answer: ImAnswer, change: (store: ImTransaction) => Promise<unknown>): void {
    this.#read<void>(answer, undefined, async (store) => void (await store.change(change)))
  }
}
