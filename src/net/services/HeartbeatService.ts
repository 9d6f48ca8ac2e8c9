import { isForeground } from '~/core/appState'
import { parseString } from '~/core/json'
import { KeyValueStore, readStoredRegComplete } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { serviceNow } from '~/core/serviceClock'
import { latest, sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed } from '~/platform/Platform'
import { ApiError } from '../ApiError'
import { appApi, UserOnlineForm } from './appApi'

const BEAT_MS = 60_000
const RETRY_MS = 5_000
const RETRIES = 3
const STOP_IN_BACKGROUND_MS = 5 * 60_000
/** The key for the id of the last report. All windows of a browser beat with it, since it ends the one before. */
const ONLINE_ID = 'online_id'

/**
 * Tells the service that the user is online: a report, which gives an online id, and then a beat each minute. When all
 * tries of a report fail, the next beat reports anew. One report runs at a time; `stop` or the end of the login ends
 * it, also between two tries.
 */
export class HeartbeatService {
  #initialised = false
  #onlineId = ''
  /** What the last report has said. */
  #reported = ''
  #reporting: Promise<void> | null = null
  #beat: ReturnType<typeof setInterval> | undefined
  #backgroundStop: ReturnType<typeof setTimeout> | undefined
  /** When `#backgroundStop` is due: its timer stands still while the phone sleeps. */
  #stopsAt = Number.POSITIVE_INFINITY
  readonly #reports = latest()

  constructor(private readonly api: Pick<typeof appApi, 'online' | 'alive'> = appApi) {}

  /** Allows reports; none is sent before. */
  init(): void {
    if (this.#initialised) return
    this.#initialised = true
    userScope.onEnd(() => this.stop())
    KeyValueStore.onWrittenElsewhere(ONLINE_ID, (onlineId) => {
      if (this.#onlineId) this.#onlineId = parseString(onlineId)
    })
  }

  /**
   * Reports the user as online, unless this is done already and the report would say the same; `force` reports anew, for a
   * user who has just logged in. Resolves after the last try and never rejects.
   */
  async start(force = false): Promise<void> {
    if (!this.#initialised) {
      log('HeartbeatService 未初始化')
      return
    }
    // A phone that finds a network in a pocket doesn't bring its user back: their return calls this again.
    if (!isForeground.state) return
    clearTimeout(this.#backgroundStop)
    if (serviceNow() >= this.#stopsAt) this.stop()
    this.#stopsAt = Number.POSITIVE_INFINITY
    if (!readStoredRegComplete()) {
      log('注册未完成，不启动心跳')
      return
    }
    if (!force && this.#onlineId) {
      if (this.#beat === undefined) this.#startBeat()
      const hasNews = JSON.stringify(await readOnlineForm()) !== this.#reported
      if (!hasNews || !this.#onlineId) return
    }
    if (force || !this.#reporting) {
      const report = this.#report(this.#reports.next()).finally(() => {
        if (this.#reporting === report) this.#reporting = null
      })
      this.#reporting = report
    }
    await this.#reporting
  }

  stop(): void {
    this.#reports.abort()
    this.#reporting = null
    clearInterval(this.#beat)
    this.#beat = undefined
    this.#onlineId = ''
  }

  /** Stops the beats in five minutes, unless `start` is called before. */
  stopLater(): void {
    clearTimeout(this.#backgroundStop)
    // A phone passes the states of the background on the way back, too.
    this.#stopsAt = Math.min(this.#stopsAt, serviceNow() + STOP_IN_BACKGROUND_MS)
    this.#backgroundStop = setTimeout(() => this.stop(), STOP_IN_BACKGROUND_MS)
  }

  async #report(signal: AbortSignal): Promise<void> {
    for (let retry = 0; ; retry++) {
      try {
        const form = await readOnlineForm()
        signal.throwIfAborted()
        const { onlineId } = await this.api.online(UserOnlineForm.write(form))
        signal.throwIfAborted()
        this.#onlineId = onlineId
        this.#reported = JSON.stringify(form)
        void KeyValueStore.current.write(ONLINE_ID, onlineId)
        log(`上线成功，onlineId: ${onlineId}`)
        this.#startBeat()
        void moments.heartbeat.run()
        return
      } catch (error) {
        if (signal.aborted) return
        log.error('上线失败: ', error)
        if (retry === RETRIES) return this.#startBeat()
        log(`startOnline失败了 5秒后重试 (${retry + 1}/${RETRIES})`)
      }
      await sleep(RETRY_MS, signal).catch(() => {})
      if (signal.aborted) return
    }
  }

  #startBeat(): void {
    clearInterval(this.#beat)
    this.#beat = setInterval(() => {
      const onlineId = this.#onlineId
      if (!onlineId) return void this.start()
      const backGround = isForeground.state ? 'False' : 'True'
      this.api
        .alive({ onlineId, backGround })
        .then(moments.heartbeat.run)
        .catch((error) => {
          log.error('心跳发送失败: ', error)
          if (!(error instanceof ApiError) || onlineId !== this.#onlineId) return
          // The service has ended the online mark, as it may after minutes without a line.
          this.#onlineId = ''
          void this.start()
        })
    }, BEAT_MS)
  }
}

async function readOnlineForm(): Promise<UserOnlineForm> {
  // This code loads late, since it isn't needed before a login.
  const { readAlertSwitches, usualAlerts } = await import('~/core/alertSwitches')
  const [pushEnable, alerts] = await Promise.all([
    readPushEnable(),
    readAlertSwitches().catch(() => usualAlerts),
  ])
  return { pushEnable, outerMessage: alerts.outside, innerMessage: alerts.inside }
}

async function readPushEnable(): Promise<boolean> {
  try {
    return isAllowed(await platform.permissions.status('notification'))
  } catch (error) {
    log.error('检查推送权限失败: ', error)
    return true
  }
}

export const heartbeatService = new HeartbeatService()
