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
} from '../im'
import { imMessage, raisesUnread } from '../imMessages'
import { FakeImStore } from './FakeImStore'
import { type Faults, faultSchedule } from './faultSchedule'

const NOT_CONNECTED = 30001

/** The names of the engine's operations. */
export type ImOperation = {
  [Name in keyof ImEngine]: ImEngine[Name] extends (...args: never[]) => void ? Name : never
}[keyof ImEngine]

export interface FakeImOptions {
  userId?: string
  /** The user of each token, for a device that several people use in turn. Without it all tokens are `userId`'s. */
  users?: Readonly<Record<string, string>>
  /** The tokens that `connect` accepts; without it all but the empty token. */
  tokens?: string[]
  /** A number that leads to the same faults each time; 1 when missing. */
  seed?: number
  /** The faults of the answers to operations, and of the delivery of messages. */
  answers?: Faults
  deliveries?: Faults
}

/**
 * An engine for tests, in memory. Operations work at once and answer in a microtask, unless told otherwise:
 *
 *     const engine = new FakeImEngine({ userId: '1' })
 *     engine.receive({ targetId: '2', content: 'hello' })
 *     engine.receiveCommand([{ msgId: '1', msgType: 'Event', data: { eventCode: 'BanUser', context: {} } }])
 *     engine.fail('send', 30003)                    // the next send answers with this code
 *     const held = engine.hold('getHistory')        // answers wait, made from the store as it was
 *     held.release()
 *     engine.setStatus('kickedOffline')
 *     engine.restart()                              // the app has ended: what it waited for never comes
 *     expect(engine.calls('clearUnread')).toHaveLength(1)
 *
 * A random but repeatable schedule: `new FakeImEngine({ seed: 7, answers: { lose: 0.1, delay: 50 } })`.
 */
export class FakeImEngine implements ImEngine {
  /** The user who connected last, whose messages the engine reads until somebody else connects. */
  userId: string
  status: ImStatus = 'unconnected'
  onStatusChanged: ImEngine['onStatusChanged'] = null
  onMessageReceived: ImEngine['onMessageReceived'] = null
  onMessageRecalled: ImEngine['onMessageRecalled'] = null
  onStoreFull: ImEngine['onStoreFull'] = null
  onMessageInserted: ImEngine['onMessageInserted'] = null
  onMessageChanged: ImEngine['onMessageChanged'] = null
  onConversationChanged: ImEngine['onConversationChanged'] = null
  isFirstWindow = true
  /** All messages that the service has taken, each once. */
  readonly sent: ImMessage[] = []
  readonly registered = new Map<string, boolean>()

  readonly #options: FakeImOptions
  readonly #answerSchedule: (run: () => void) => void
  readonly #deliverySchedule: (run: () => void) => void
  readonly #calls: { operation: ImOperation; args: unknown[] }[] = []
  readonly #failures = new Map<ImOperation, number[]>()
  readonly #held = new Map<ImOperation, (() => void)[]>()
  readonly #stores = new Map<string, FakeImStore>()
  #lastUid = 0
  /** The number of the app's run. */
  #run = 0

  constructor(options: FakeImOptions = {}) {
    this.#options = options
    this.userId = options.userId ?? '1'
    this.#answerSchedule = faultSchedule(options.seed ?? 1, options.answers ?? {})
    this.#deliverySchedule = faultSchedule((options.seed ?? 1) + 1, options.deliveries ?? {})
  }

  get store(): FakeImStore {
    const store = this.#stores.get(this.userId) ?? new FakeImStore()
    this.#stores.set(this.userId, store)
    return store
  }

  // The next functions are for tests.

  /** Makes the next `times` calls answer with the code and do nothing. */
  fail(operation: ImOperation, code: number, times = 1): void {
    const codes = this.#failures.get(operation) ?? []
    this.#failures.set(operation, [...codes, ...Array<number>(times).fill(code)])
  }

  /** Keeps the answers of an operation back until `release`, which gives them in order, or `lose`. */
  hold(operation: ImOperation): { release(): void; lose(): void } {
    const answers: (() => void)[] = []
    this.#held.set(operation, answers)
    const end = () => {
      if (this.#held.get(operation) === answers) this.#held.delete(operation)
      return answers.splice(0)
    }
    return {
      release: () => {
        for (const answer of end()) answer()
      },
      lose: () => void end(),
    }
  }

  /** Ends the app and starts it again: calls from before are never answered. */
  restart(): void {
    this.#run++
    this.#held.clear()
    this.onStatusChanged = this.onMessageReceived = this.onMessageRecalled = null
    this.onMessageInserted = this.onMessageChanged = this.onConversationChanged = null
    this.status = 'unconnected'
  }

  /** The arguments of each call so far. */
  calls(operation: ImOperation): unknown[][] {
    return this.#calls.filter((call) => call.operation === operation).map((call) => call.args)
  }

  /** Stores a message of the other side and delivers it; a message whose uid is known is delivered again. */
  receive(
    given: Partial<Omit<ImMessage, 'content'>> & { targetId: string; content: ImContent | string },
  ): ImMessage {
    const message = imMessage({
      uid: `received-${++this.#lastUid}`,
      senderUserId: given.targetId,
      direction: 'receive',
      sentStatus: 'received',
      sentTime: Date.now(),
      receivedTime: Date.now(),
      ...given,
    })
    if (message.content.kind !== 'command' && !this.store.has(message.uid)) {
      this.store.add(message, raisesUnread(message, this.registered))
    }
    this.#deliverySchedule(() => this.onMessageReceived?.(message, { count: 0, offline: message.offline }))
    return message
  }

  /** Delivers a push message of the service: a list of commands, or its text. */
  receiveCommand(data: unknown, from = 'system'): ImMessage {
    return this.receive({
      targetId: from,
      content: { kind: 'custom', objectName: 'VT:NetCall', fields: { data } },
    })
  }

  setStatus(status: ImStatus): void {
    this.status = status
    this.onStatusChanged?.(status)
  }

  // The next functions are the engine's own.

  registerMessageType(objectName: string, { counted }: { counted: boolean }): number {
    this.registered.set(objectName, counted)
    return IM_OK
  }

  connect(token: string, timeoutSeconds: number, callbacks: Parameters<ImEngine['connect']>[2]): void {
    const refused = this.#begin('connect', [token, timeoutSeconds])
    const known = this.#options.tokens?.includes(token) ?? token !== ''
    const code =
      refused ?? (this.status === 'connected' ? IM_ALREADY_CONNECTED : known ? IM_OK : IM_TOKEN_INVALID)
    if (code === IM_OK) {
      this.userId = this.#options.users?.[token] ?? this.userId
      this.setStatus('connecting')
    }
    this.#answer('connect', () => {
      if (code === IM_OK) {
        callbacks.databaseOpened(IM_OK)
        this.setStatus('connected')
        for (const message of this.store.unanswered()) {
          this.#take(message)
          this.#settle(message, IM_OK)
        }
      } else if (code === IM_TOKEN_INVALID) {
        this.setStatus('tokenIncorrect')
      }
      callbacks.connected(code, code === IM_OK ? this.userId : '')
    })
  }

  disconnect(options: { receivePush: boolean }): void {
    this.#begin('disconnect', [options])
    if (this.status !== 'unconnected') this.setStatus('unconnected')
  }

  readonly getConversations: ImEngine['getConversations'] = (types, startTime, count) =>
    this.#ask('getConversations', [types, startTime, count], () =>
      this.store
        .conversations(types)
        .filter((conversation) => startTime === 0 || conversation.operationTime < startTime)
        .slice(0, count),
    )

  readonly getConversation: ImEngine['getConversation'] = (type, targetId) =>
    this.#ask('getConversation', [type, targetId], () => this.store.conversation(type, targetId))

  readonly getBlockedConversations: ImEngine['getBlockedConversations'] = (types) =>
    this.#ask('getBlockedConversations', [types], () =>
      this.store.conversations(types).filter((conversation) => conversation.blocked),
    )

  readonly getUnreadConversations: ImEngine['getUnreadConversations'] = (types) =>
    this.#ask('getUnreadConversations', [types], () =>
      this.store.conversations(types).filter((conversation) => conversation.unreadCount > 0),
    )

  readonly getTotalUnreadCount: ImEngine['getTotalUnreadCount'] = (types) =>
    this.#ask('getTotalUnreadCount', [types], () =>
      this.store.conversations(types).reduce((sum, conversation) => sum + conversation.unreadCount, 0),
    )

  readonly removeConversation: ImEngine['removeConversation'] = (type, targetId) =>
    this.#ask('removeConversation', [type, targetId], () =>
      this.store.changeConversation(type, targetId, { listed: false, unreadCount: 0, top: false }),
    )

  readonly removeSilentConversations: ImEngine['removeSilentConversations'] = (type, targetIds, since) =>
    this.#ask('removeSilentConversations', [type, targetIds, since], () => {
      const silent = this.store
        .conversations([type])
        .filter(({ targetId }) => targetIds.includes(targetId))
        .filter(({ top, unreadCount, operationTime }) => !top && unreadCount === 0 && operationTime <= since)
      for (const { targetId } of silent) this.store.changeConversation(type, targetId, { listed: false })
      return silent.map(({ targetId }) => targetId)
    })

  readonly deleteConversation: ImEngine['deleteConversation'] = (type, targetId) =>
    this.#ask('deleteConversation', [type, targetId], () => {
      const [newest] = this.store.history(type, targetId, 0, 1)
      this.store.changeConversation(type, targetId, { listed: false, unreadCount: 0, top: false })
      this.store.deleteMessages(
        (message) => message.conversationType === type && message.targetId === targetId,
      )
      const clearedUntil = newest?.sentTime ?? 0
      this.onConversationChanged?.({ conversationType: type, targetId, removed: true, clearedUntil })
    })

  readonly setConversationTop: ImEngine['setConversationTop'] = (type, targetId, top) =>
    this.#ask('setConversationTop', [type, targetId, top], () =>
      this.store.changeConversation(type, targetId, { top }),
    )

  readonly setNotificationBlocked: ImEngine['setNotificationBlocked'] = (type, targetId, blocked) =>
    this.#ask('setNotificationBlocked', [type, targetId, blocked], () =>
      this.store.changeConversation(type, targetId, { blocked }),
    )

  readonly getHistory: ImEngine['getHistory'] = (type, targetId, before, count) =>
    this.#ask('getHistory', [type, targetId, before, count], () =>
      this.store.history(type, targetId, before, count),
    )

  readonly getMessage: ImEngine['getMessage'] = (uid) =>
    this.#ask('getMessage', [uid], () => this.store.message(uid))

  readonly clearUnread: ImEngine['clearUnread'] = (type, targetId, until) =>
    this.#ask('clearUnread', [type, targetId, until], () =>
      this.store.changeConversation(type, targetId, { unreadCount: 0 }),
    )

  readonly deleteMessages: ImEngine['deleteMessages'] = (uids) =>
    this.#ask('deleteMessages', [uids], () =>
      this.store.deleteMessages((message) => uids.includes(message.uid)),
    )

  readonly changeMessage: ImEngine['changeMessage'] = (target, change) =>
    this.#ask('changeMessage', [target, change], () => this.store.change(target.uid, change))

  createMessage(type: ImConversationType, targetId: string, content: ImContent): ImMessage {
    return imMessage({
      uid: `own-${++this.#lastUid}`,
      conversationType: type,
      targetId,
      content,
      senderUserId: this.userId,
      sentTime: Date.now(),
    })
  }

  readonly insert: ImEngine['insert'] = (message, isListed) =>
    this.#ask('insert', [message, isListed], () => {
      this.store.add(message, raisesUnread(message, this.registered), isListed)
      return message
    })

  send(message: ImMessage): Promise<number> {
    const refused = this.#begin('send', [message])
    const mayHaveArrived = this.store.isUnanswered(message.uid)
    this.store.change(message.uid, { sentStatus: 'sending' }, true)
    return new Promise((answer) => {
      const end = (code: number) => {
        this.#settle(message, code)
        answer(code)
      }
      if (this.status !== 'connected') {
        // If an earlier attempt may have arrived, nobody can say that the message has failed.
        if (!mayHaveArrived) queueMicrotask(() => end(NOT_CONNECTED))
        return
      }
      if (refused === null) this.#take(message)
      this.#answer('send', () => end(refused ?? IM_OK))
    })
  }

  /** Takes a message as the service does, each only once. */
  #take(message: ImMessage): void {
    if (!this.sent.some(({ uid }) => uid === message.uid)) this.sent.push(message)
  }

  #settle(message: ImMessage, code: number): void {
    const sentStatus = code === IM_OK ? 'sent' : 'failed'
    this.store.change(message.uid, { sentStatus }, false)
    this.onMessageChanged?.(message, { sentStatus })
  }

  /** Notes the call. Gives the code with which the test refuses it; null when it may go on. */
  #begin(operation: ImOperation, args: unknown[]): number | null {
    this.#calls.push({ operation, args })
    return this.#failures.get(operation)?.shift() ?? null
  }

  #answer(operation: ImOperation, run: () => void): void {
    const started = this.#run
    const runUnlessRestarted = () => started === this.#run && run()
    const held = this.#held.get(operation)
    if (held) held.push(runUnlessRestarted)
    else this.#answerSchedule(runUnlessRestarted)
  }

  /** Does the work at once; only the answer takes its time. */
  async #ask<T>(operation: ImOperation, args: unknown[], work: () => T): Promise<T> {
    const refused = this.#begin(operation, args)
    const answered = () => new Promise<void>((answer) => this.#answer(operation, answer))
    if (refused !== null) {
      await answered()
      throw new ImError(refused)
    }
    const result = work()
    await answered()
    return result
  }
}
