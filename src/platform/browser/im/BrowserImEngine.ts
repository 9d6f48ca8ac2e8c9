import {
  IM_ALREADY_CONNECTED,
  IM_OK,
  IM_TOKEN_INVALID,
  type ImContent,
  type ImConversationType,
  type ImEngine,
  ImError,
  type ImMessage,
  type ImStatus,
} from '../../im'
import { imMessage, raisesUnread } from '../../imMessages'
import { log } from '../../log'
import { randomId } from '../../randomId'
import { ImAccount } from './ImAccount'
import { ImConnection } from './ImConnection'
import { NOT_CONNECTED } from './ImOutbox'
import { STORE_FAILED } from './ImStore'
import { KnownUser } from './KnownUser'
import type { ServiceFrame, WireMessage } from './protocol'

/** The code of a failure without a store: nobody has connected, or the service has not said yet whose token it is. */
const NOT_OPEN = 33001
const CONNECT_TIMED_OUT = 31000
const KICKED = 31010

export interface ImEngineOptions {
  /** The address of the messaging service, such as "http://127.0.0.1:8787/ws/im". */
  address: string
  storeName(userId: string): string
  /** Whether the store outlives the page. */
  isLasting?: boolean
  /** Deletes the file of a message that was never sent, once its chat is deleted. */
  deleteFile?: (path: string) => Promise<void>
  memory?: Pick<Storage, 'getItem' | 'setItem'> | null
  WebSocket?: typeof WebSocket
}

export class BrowserImEngine implements ImEngine {
  status: ImStatus = 'unconnected'
  onStatusChanged: ImEngine['onStatusChanged'] = null
  onMessageReceived: ImEngine['onMessageReceived'] = null
  /** This is never called, since the local service recalls no messages. */
  onMessageRecalled: ImEngine['onMessageRecalled'] = null
  onStoreFull: ImEngine['onStoreFull'] = null
  onMessageInserted: ImEngine['onMessageInserted'] = null
  onMessageChanged: ImEngine['onMessageChanged'] = null
  onConversationChanged: ImEngine['onConversationChanged'] = null

  readonly #connection: ImConnection
  readonly #knownUser: KnownUser
  readonly #countedTypes = new Map<string, boolean>()
  readonly #delivered = new Set<string>()
  #token = ''
  /**
   * The id of this window. It stays the same over a new connection, during which the app goes on sending, but not over
   * a login.
   */
  #windowId = ''
  #account: ImAccount | null = null
  #endConnect: ((code: number) => void) | null = null
  #databaseOpened: ((code: number) => void) | null = null

  constructor(private readonly options: ImEngineOptions) {
    const address = options.address.replace(/^http/, 'ws')
    this.#connection = new ImConnection(address, options.WebSocket ?? WebSocket, {
      status: (status) => this.#statusChanged(status),
      welcome: async ({ userId }) => {
        this.#knownUser.remember(this.#token, userId)
        await this.#open(userId).recoverUnanswered()
      },
      frame: (frame) => this.#receive(frame),
    })
    this.#knownUser = new KnownUser(options.memory ?? null)
  }

  get isFirstWindow(): boolean {
    return this.#account?.isFirstWindow ?? false
  }

  /** Checks the connection at once; call it when the network or the page comes back or goes. */
  wake(isBack: boolean): void {
    this.#connection.wake(isBack)
    if (isBack) this.#account?.inbox.storeAgain()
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
    if (token !== this.#token) this.#windowId = randomId()
    this.#token = token
    // For an unknown token the open store stays: most often it is a new token of the same user.
    const userId = this.#knownUser.of(token)
    if (userId) this.#open(userId)
    this.#connection.open(token)
  }

  disconnect(_options: { receivePush: boolean }): void {
    this.#connection.close()
    this.#closeAccount()
    this.#endConnect?.(NOT_CONNECTED)
    if (this.status !== 'unconnected') this.#statusChanged('unconnected')
  }

  readonly getConversations: ImEngine['getConversations'] = async (types, startTime, count) =>
    (await this.#opened.store).conversations(types, startTime, count)

  readonly getConversation: ImEngine['getConversation'] = async (type, targetId) =>
    (await this.#opened.store).conversation(type, targetId)

  readonly getBlockedConversations: ImEngine['getBlockedConversations'] = async (types) =>
    (await this.#opened.store).marked('blocked', types)

  readonly getUnreadConversations: ImEngine['getUnreadConversations'] = async (types) =>
    (await this.#opened.store).marked('unread', types)

  readonly getTotalUnreadCount: ImEngine['getTotalUnreadCount'] = async (types) =>
    (await this.#opened.store).unreadCount(types)

  readonly getHistory: ImEngine['getHistory'] = async (type, targetId, before, count) =>
    (await this.#opened.store).history(type, targetId, before, count)

  readonly getMessage: ImEngine['getMessage'] = async (uid) => (await this.#opened.store).message(uid)

  readonly removeConversation: ImEngine['removeConversation'] = async (conversationType, targetId) =>
    this.#opened.changeConversation({ conversationType, targetId, removed: true }, (store, target) =>
      store.removeConversation(target),
    )

  readonly removeSilentConversations: ImEngine['removeSilentConversations'] = async (
    conversationType,
    targetIds,
    since,
  ) =>
    this.#opened.removeSilent(
      targetIds.map((targetId) => ({ conversationType, targetId, removed: true })),
      since,
    )

  readonly deleteConversation: ImEngine['deleteConversation'] = async (conversationType, targetId) =>
    this.#opened.deleteConversation({ conversationType, targetId, removed: true })

  readonly setConversationTop: ImEngine['setConversationTop'] = async (conversationType, targetId, top) =>
    this.#opened.changeConversation({ conversationType, targetId }, (store, target) =>
      store.mark(target, { top }),
    )

  readonly setNotificationBlocked: ImEngine['setNotificationBlocked'] = async (
    conversationType,
    targetId,
    blocked,
  ) =>
    this.#opened.changeConversation({ conversationType, targetId }, (store, target) =>
      store.mark(target, { blocked }),
    )

  readonly clearUnread: ImEngine['clearUnread'] = async (conversationType, targetId, until) =>
    this.#opened.changeConversation({ conversationType, targetId }, (store, target) =>
      store.clearUnread(target, until),
    )

  readonly deleteMessages: ImEngine['deleteMessages'] = async (uids) => this.#opened.deleteMessages(uids)

  readonly changeMessage: ImEngine['changeMessage'] = async (target, change) =>
    this.#opened.change(target, change)

  readonly insert: ImEngine['insert'] = async (message, isListed) => this.#opened.insert(message, isListed)

  async send(message: ImMessage): Promise<number> {
    // After a long loss the next try to connect may be further away than the message waits.
    if (this.status !== 'connected') this.#connection.wake(false)
    return this.#account?.outbox.send(message) ?? NOT_OPEN
  }

  createMessage(type: ImConversationType, targetId: string, content: ImContent): ImMessage | null {
    try {
      // The content is copied as the receiver will get it. Content that is no JSON fails here, not in the store.
      const plain = JSON.parse(JSON.stringify(content)) as ImContent
      return imMessage({
        uid: randomId(),
        conversationType: type,
        targetId,
        content: plain,
        senderUserId: this.#account?.userId ?? '',
        sentTime: Date.now(),
      })
    } catch (error) {
      log.error('A message cannot be made of this content', error)
      return null
    }
  }

  get #opened(): ImAccount {
    if (!this.#account) throw new ImError(NOT_OPEN)
    return this.#account
  }

  #statusChanged(status: ImStatus): void {
    this.status = status
    this.onStatusChanged?.(status)
    if (status === 'connected') {
      this.#account?.outbox.resume()
      this.#endConnect?.(IM_OK)
    } else if (status === 'tokenIncorrect') {
      this.#endConnect?.(IM_TOKEN_INVALID)
    } else if (status === 'kickedOffline') {
      this.#endConnect?.(KICKED)
    }
  }

  #receive(frame: ServiceFrame): void {
    if (frame.type === 'messages') this.#account?.inbox.add(frame.messages)
    else if (frame.type === 'sent') this.#account?.outbox.answered(frame)
    else if (frame.type !== 'pong') log(`⚠️ Unknown frame of the messaging service: ${frame.type}`)
  }

  #open(userId: string): ImAccount {
    if (this.#account?.userId === userId) return this.#account
    this.#closeAccount()
    const account = new ImAccount(
      {
        userId,
        windowId: this.#windowId,
        storeName: this.options.storeName(userId),
        isLasting: this.options.isLasting ?? true,
        deleteFile: this.options.deleteFile,
        transmit: (frame) => this.#connection.send(frame),
        read: (message) => this.#received(message),
        raisesUnread: (message) => raisesUnread(message, this.#countedTypes),
        deliver: (message, count) => this.onMessageReceived?.(message, { count, offline: message.offline }),
        full: () => this.onStoreFull?.(),
        hear: (news) => {
          if ('inserted' in news) this.onMessageInserted?.(news.inserted)
          else if ('changed' in news) this.onMessageChanged?.(news.changed, news.change)
          else this.onConversationChanged?.(news.conversation)
        },
      },
      this.#delivered,
    )
    this.#account = account
    const opened = this.#databaseOpened
    this.#databaseOpened = null
    account.store.then(
      () => opened?.(IM_OK),
      (error) => {
        log.error('The message store cannot be opened', error)
        opened?.(STORE_FAILED)
      },
    )
    return account
  }

  #closeAccount(): void {
    this.#account?.close()
    this.#account = null
  }

  #received({ transient: _, ...message }: WireMessage): ImMessage {
    const { content } = message
    const unknown = content.kind === 'custom' && !this.#countedTypes.has(content.objectName)
    return imMessage({
      // Where the service doesn't say so, the time of the message tells whether it has waited for the user.
      offline: true,
      ...message,
      direction: 'receive',
      sentStatus: 'received',
      receivedTime: Date.now(),
      content: unknown
        ? { kind: 'unknown', objectName: content.objectName, rawData: JSON.stringify(content.fields) }
        : content,
    })
  }
}
