import { guarded } from '~/core/guarded'
import { imStatus } from '~/core/imStatus'
import { readStoredImToken } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { log } from '~/platform/log'

const RETRY_MS = 3000
const RETRIES = 10

/**
 * Says when a logged-in user's messaging connection stands (`moments.messagingConnected`), and connects anew
 * while it does not.
 */
export class ImReadyServiceStarter {
  #isLoggedIn = false
  #servicesStarted = false
  #retryTimer: ReturnType<typeof setTimeout> | undefined
  #retryCount = 0
  #stopWatching: (() => void) | null = null

  constructor(private readonly connect: (token: string) => Promise<unknown>) {}

  watchImConnection(): void {
    this.#stopWatching ??= imStatus.subscribe((status) => {
      log(
        `收到 IM 连接状态变化: ${status}, isLoggedIn=${this.#isLoggedIn}, servicesStarted=${this.#servicesStarted}`,
      )
      if (status !== 'connected') return
      const startedBefore = this.#servicesStarted
      this.syncStartIfReady()
      if (startedBefore && this.#isLoggedIn) moments.messagingConnected.run()
    })
    this.syncStartIfReady()
  }

  onLoginStateChanged(isLoggedIn: boolean): void {
    this.#isLoggedIn = isLoggedIn
    log(
      `登录状态更新: isLoggedIn=${isLoggedIn}, servicesStarted=${this.#servicesStarted}, imState=${imState()}`,
    )
    if (isLoggedIn) this.syncStartIfReady()
    else this.stopServices()
  }

  syncStartIfReady(): void {
    if (this.#servicesStarted || !this.#isLoggedIn) return
    if (imState() !== 'connected') {
      log(`_syncStartIfReady: 跳过，IM 未连接 (state=${imState()})，启动重试定时器`)
      this.#scheduleRetry()
      return
    }
    this.#cancelRetryTimer()
    this.#servicesStarted = true
    moments.messagingConnected.run()
  }

  stopServices(): void {
    this.#cancelRetryTimer()
    this.#servicesStarted = false
  }

  #scheduleRetry(): void {
    if (this.#retryTimer !== undefined) return
    if (this.#retryCount >= RETRIES) {
      log(`重试次数已达上限(${RETRIES})，停止重试。isLoggedIn=${this.#isLoggedIn}, imState=${imState()}`)
      return
    }
    this.#retryTimer = setTimeout(() => {
      this.#retryTimer = undefined
      this.#retryCount++
      log(`重试第 ${this.#retryCount} 次检查服务启动条件`)
      if (this.#isLoggedIn && imState() !== 'connected' && imState() !== 'connecting') void this.#reconnect()
      else this.syncStartIfReady()
    }, RETRY_MS)
  }

  readonly #reconnect = guarded(
    async () => {
      try {
        const token = readStoredImToken()
        if (!token) return log('没有 IM token，跳过重连')
        log(`主动尝试 IM 重连 (第 ${this.#retryCount} 次)`)
        await this.connect(token)
      } finally {
        this.syncStartIfReady()
      }
    },
    (error) => log.error('IM 重连异常: ', error),
  )

  #cancelRetryTimer(): void {
    clearTimeout(this.#retryTimer)
    this.#retryTimer = undefined
    this.#retryCount = 0
  }
}

const imState = () => imStatus.state
