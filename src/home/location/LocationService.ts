import { teenagerModeState } from '~/core/appState'
import { currentEdition } from '~/core/editions'
import { isJsonMap, parseString } from '~/core/json'
import { serviceNow } from '~/core/serviceClock'
import { perUser } from '~/core/userScope'
import { withTimeout } from '~/core/withTimeout'
import { post } from '~/net/endpoint'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError } from '~/platform/Platform'
import { wgs84ToGcj02 } from '~/platform/wgs84ToGcj02'

/** Where the device is, in the coordinates of Chinese maps. A position never goes into a log line. */
export interface LocationFix {
  readonly latitude: number
  readonly longitude: number
  /** The province; "" when it is unknown, like `city` and `district`. */
  readonly province: string
  readonly city: string
  readonly district: string
}

/**
 * Whether the phone may ask the user for the permission: only when they have just done something that needs the
 * position.
 */
export type LocationPromptMode = 'silent' | 'userTriggered'

const FIX_MS = 15_000
/** How long a position holds without asking the phone again: people travel. */
const HOLDS_MS = 5 * 60_000

export const locationApi = {
  saveLocation: post('user/acct/data/saveLocation', undefined, { quiet: true }).takes<{
    lat: string
    lng: string
    city: string
    province: string
    district: string
  }>(),
  saveIPLocation: post('user/acct/data/saveIPLocation', undefined, { quiet: true }).takes<{
    ipLocation: string
  }>(),
}

interface Pending {
  readonly mode: LocationPromptMode
  readonly answer: Promise<LocationFix | null>
}

/**
 * Asks the phone for positions; nothing else does. Keeps the last position, and reports the first one after each login.
 */
export class LocationService {
  cachedFix: LocationFix | null = null
  #foundAt = 0
  #uploaded = false
  #pending: Pending | null = null

  constructor(private readonly signal: AbortSignal) {}

  /**
   * Whether there is a position that still holds. An older one serves only when the phone gives no other, and none once
   * the user has forbidden it.
   */
  async isCurrent(): Promise<boolean> {
    await this.#forgetIfForbidden()
    // `performance.now()` may stand still on a journey, while the phone sleeps. The time found may lie ahead, if the
    // phone's clock did before the service told its time.
    return this.cachedFix !== null && Math.abs(serviceNow() - this.#foundAt) < HOLDS_MS
  }

  /**
   * Gives the position; null when there is none. Never rejects. Joins a running request, unless only the new one may
   * ask the user for the permission. An app that is locked for a child doesn't look where it is.
   */
  getCurrentLocation(mode: LocationPromptMode = 'silent'): Promise<LocationFix | null> {
    if (teenagerModeState().state.enabled) return Promise.resolve(null)
    const { mode: running, answer } = this.#pending ?? {}
    if (answer && (running === mode || running === 'userTriggered')) return answer
    const pending: Pending = {
      mode,
      answer: this.#locate(mode).finally(() => {
        if (this.#pending === pending) this.#pending = null
      }),
    }
    this.#pending = pending
    return pending.answer
  }

  async #locate(mode: LocationPromptMode): Promise<LocationFix | null> {
    const key = currentEdition().keys.map
    const fix = await withTimeout<LocationFix | null>(
      (answer) => requestNativeLocation(key, mode).then(answer),
      FIX_MS,
      null,
    )
    if (this.signal.aborted) return null
    if (!fix) {
      // Indoors a phone may give no position either: then the old one serves.
      await this.#forgetIfForbidden()
      return null
    }
    this.cachedFix = fix
    this.#foundAt = serviceNow()
    log(`定位成功: ${fix.city || '城市未知'}`)
    void this.handlePosition(fix)
    return fix
  }

  async #forgetIfForbidden(): Promise<void> {
    if (this.cachedFix && (await isForbidden())) this.cachedFix = null
  }

  /** Reports the first position of a login session. If that fails, the next position is reported. */
  async handlePosition(fix: LocationFix): Promise<void> {
    if (this.#uploaded) return
    this.#uploaded = true
    const { latitude, longitude, city, province, district } = fix
    try {
      await locationApi.saveLocation(
        { lat: String(latitude), lng: String(longitude), city, province, district },
        { signal: this.signal },
      )
    } catch (error) {
      this.#uploaded = false
      log.error('位置上报失败', error)
    }
  }
}

export const locationService = perUser((signal) => new LocationService(signal))

/** Whether the phone says that the app may not know where it is. */
async function isForbidden(): Promise<boolean> {
  const mayKnow = await platform.channels.invoke('native_location', 'checkPermission').catch(() => null)
  return mayKnow === false
}

/** Asks the phone once; null when it has no position. */
async function requestNativeLocation(mapKey: string, mode: LocationPromptMode): Promise<LocationFix | null> {
  if (!isOhos() && !mapKey) {
    log('没有地图 key，无法定位')
    return null
  }
  log(`开始请求原生定位，platform=${isOhos() ? 'ohos' : 'native'}`)
  try {
    const answer = await platform.channels.invoke('native_location', 'getLocation', {
      amapKey: mapKey,
      promptMode: mode,
    })
    if (!isJsonMap(answer)) return null
    const { latitude, longitude } = answer
    if (typeof latitude !== 'number' || typeof longitude !== 'number') return null
    return {
      // HarmonyOS gives GPS coordinates, which Chinese maps don't use.
      ...(isOhos() ? wgs84ToGcj02(latitude, longitude) : { latitude, longitude }),
      province: parseString(answer.province),
      city: parseString(answer.city),
      district: parseString(answer.district),
    }
  } catch (error) {
    if (error instanceof ChannelError) log(`高德定位失败: ${error.message}, ${error.code}`)
    else log.error('定位失败', error)
    return null
  }
}
