import { saveRefreshedImToken } from '~/account/session/imToken'
import { currentEdition } from '~/core/editions'
import { imStatus, onConnectionStatusChanged } from '~/core/imStatus'
import { readStoredImToken } from '~/core/KeyValueStore'
import { nextChange } from '~/core/Notifier'
import { latest, sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { withTimeout } from '~/core/withTimeout'
import { platform } from '~/platform/current'
import { IM_ALREADY_CONNECTED, IM_OK, IM_TOKEN_INVALID, type ImEngine, type ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { Listeners, type Listening } from '~/platform/untilStopped'
import { COMMAND_OBJECT_NAME } from '../decode/commands'
import { COMMON_OBJECT_NAME, PRIVATE_OBJECT_NAME } from '../decode/customMessage'
import { parseImMessage } from '../decode/parseImMessage'
import { eventBus } from '../events/eventBus'
import { ImOperations } from './ImOperations'

/** The longest time of an attempt. The engine has all of it: a slow line may need more than half. */
const CONNECT_MS = 10_000
const ATTEMPTS = 3
const TOKEN_REFRESHES = 3

/** What the user reads when something can't be sent because there is no connection. */
export const NOT_CONNECTED = '当前连接不可用，请检查网络设置~'

/**
 * The app's single way to the messaging service. The engine is made once; the end of a login session only disconnects
 * it. Calls of `connect` while it runs share one connection. After `disconnect` nothing begun for the last user
 * connects, stores or tells anything any more.
 */
export class IMManager extends ImOperations {
  /** The ids of muted conversations; the conversation list sets them. */
  doNotDisturbIds: ReadonlySet<string> = new Set()
  readonly #connections = latest()
  /** The signal of the present connection; aborted while nobody is logged in. */
  #connection = AbortSignal.abort()
  #connecting: Promise<boolean> | null = null
  #making: Promise<void> | null = null
  #onMessage: (message: ImMessage) => void = () => {}
  readonly #onOpened = new Listeners<[]>()

  /** Sets the function that takes every received message; called before the first `connect`. */
  onMessageReceived(receive: (message: ImMessage) => void): void {
    this.#onMessage = receive
  }

  /** Runs the function when the messages of the logged-in user can be read, with or without a connection. */
  onOpened(run: () => void, listening?: Listening): () => void {
    return this.#onOpened.add(run, listening)
  }

  /**
   * Resolves once the messages can be read, or the app has given up connecting. Lists show that they load until then.
   */
  async settled(): Promise<void> {
    if (this.messages.state === 'awaited') await nextChange([this.messages])
  }

  /** Whether the engine's code has come and the engine is made. */
  get hasEngine(): boolean {
    return this.engine !== null
  }

  /**
   * Whether messaging refuses the user, or could not be reached since the login: what needs it must not be paid for now.
   * An attempt that still waits for its answer says neither.
   */
  get isRefused(): boolean {
    const { state } = imStatus
    if (state === 'tokenIncorrect' || state === 'blocked') return true
    if (state === null || state === 'connecting' || this.messages.state === 'open') return false
    // Before the first attempt the status is still that of the last login.
    return this.#connecting !== null || this.messages.state === 'given up'
  }

  isDoNotDisturb(targetId: string): boolean {
    return this.doNotDisturbIds.has(targetId)
  }

  /** Connects with the stored token, in up to three attempts; gives whether the connection stands. */
  connect(): Promise<boolean> {
    if (this.#connecting) return this.#connecting
    // However often this is called, the signal has the listener only once.
    userScope.signal.addEventListener('abort', this.#endOfSession, { once: true })
    this.#connection = this.#connections.next()
    const connecting = this.#connectInAttempts(this.#connection).finally(() => {
      if (this.#connecting !== connecting) return
      this.#connecting = null
      if (this.messages.state === 'awaited') this.messages.set('given up')
    })
    this.#connecting = connecting
    return connecting
  }

  readonly #endOfSession = () => {
    this.doNotDisturbIds = new Set()
    this.disconnect()
  }

  /** Ends the connection, and any attempt to make one. */
  disconnect(): void {
    this.#connections.abort()
    this.#connecting = null
    this.messages.set('awaited')
    imStatus.set('unconnected')
    this.engine?.disconnect({ receivePush: false })
  }

  async #connectInAttempts(signal: AbortSignal): Promise<boolean> {
    try {
      if (!this.engine) await this.#init()
    } catch (error) {
      log.error('❌ 融云 IM 初始化失败: ', error)
      return false
    }
    if (signal.aborted) return false
    const refreshes = { left: TOKEN_REFRESHES }
    for (let attempt = 1; ; attempt++) {
      log(`🔄 开始连接融云 IM (第 ${attempt} 次)...`)
      try {
        if (await this.#attempt(signal, attempt === 1, refreshes)) {
          this.#open()
          log('✅ 融云 IM 连接成功')
          return true
        }
        log(`❌ 融云 IM 连接失败 (第 ${attempt} 次)`)
        if (attempt === ATTEMPTS) return false
        await sleep(attempt * 1000, signal)
      } catch (error) {
        if (signal.aborted) return false
        log.error(`❌ 融云 IM 连接异常 (第 ${attempt} 次): `, error)
        if (attempt === ATTEMPTS) return false
      }
    }
  }

  /** Makes the engine and tells it the app's message types. After a failure the next attempt to connect tries again. */
  #init(): Promise<void> {
    this.#making ??= this.#makeEngine().finally(() => {
      this.#making = null
    })
    return this.#making
  }

  async #makeEngine(): Promise<void> {
    const engine = await platform.createImEngine(currentEdition().keys.im)
    if (!engine) throw new Error('消息服务不可用')
    for (const name of [PRIVATE_OBJECT_NAME, COMMON_OBJECT_NAME, COMMAND_OBJECT_NAME]) {
      engine.registerMessageType(name, { counted: true })
    }
    this.engine = engine
    engine.onMessageReceived = (message) => {
      if (!this.#connection.aborted) this.#onMessage(message)
    }
    engine.onMessageRecalled = (message) => {
      if (!this.#connection.aborted) eventBus.publish('recallMessage', message)
    }
    engine.onStoreFull = () => {
      if (!this.#connection.aborted) this.tellIsFull()
    }
    engine.onMessageInserted = (message) => {
      if (!this.#connection.aborted) eventBus.publish('messageSend', parseImMessage(message))
    }
    engine.onMessageChanged = (target, change) => {
      if (!this.#connection.aborted) eventBus.publish('messageChanged', { target, change })
    }
    engine.onConversationChanged = (change) => {
      if (!this.#connection.aborted) eventBus.publish('conversationChanged', change)
    }
    engine.onStatusChanged = (status) => {
      if (this.#connection.aborted) {
        // The user has logged out while the engine was connecting.
        if (status === 'connected') engine.disconnect({ receivePush: false })
        return
      }
      if (status === 'connected') this.#open()
      onConnectionStatusChanged(status)
    }
  }

  /** Connects with the stored token, and with new ones while the service refuses it. */
  async #attempt(signal: AbortSignal, isFirst: boolean, refreshes: { left: number }): Promise<boolean> {
    const { engine } = this
    let token = readStoredImToken()
    if (!engine || !token) return false
    this.#syncStatus(engine)
    // The earlier attempt may have succeeded after its time was up.
    if (!isFirst && imStatus.state === 'connected') return true
    if (imStatus.state === 'connected' || imStatus.state === 'connecting') {
      log(`检测到残留连接状态(${imStatus.state})，先断开再用新 token 重连`)
      // The new connection begins at once: until then nothing that the user writes could be stored.
      engine.disconnect({ receivePush: false })
    }
    for (;;) {
      const code = await this.#ask(engine, token, signal)
      signal.throwIfAborted()
      log(`连接结果: code=${code}`)
      if (code === IM_OK) return true
      if (code === IM_ALREADY_CONNECTED) {
        this.#syncStatus(engine)
        return engine.status === 'connected'
      }
      if (code !== IM_TOKEN_INVALID || refreshes.left === 0) return false
      refreshes.left--
      log(`融云 token 已失效，准备刷新后重连，第 ${TOKEN_REFRESHES - refreshes.left} 次重试`)
      token = await saveRefreshedImToken()
      signal.throwIfAborted()
      if (!token) return false
    }
  }

  #open(): void {
    if (this.messages.state === 'open') return
    this.messages.set('open')
    this.#onOpened.tell()
  }

  #ask(engine: ImEngine, token: string, signal: AbortSignal): Promise<number> {
    return withTimeout<number>(
      (answer) =>
        engine.connect(token, CONNECT_MS / 1000, {
          databaseOpened: (code) => {
            log(`数据库打开: code=${code}`)
            if (code === IM_OK && !signal.aborted) this.#open()
          },
          connected: answer,
        }),
      CONNECT_MS,
      -2,
    )
  }

  #syncStatus(engine: ImEngine): void {
    if (engine.status !== imStatus.state) onConnectionStatusChanged(engine.status)
  }
}

export const imManager = new IMManager()
