import { buildSettings } from '~/core/buildSettings'
import { currentEdition } from '~/core/editions'
import { isWebAddress } from '~/core/isWebAddress'
import { isJsonMap, type Json } from '~/core/json'
import type { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { log } from '~/platform/log'
import { setCdnBase, setNamedCdns } from './cdn'

const PROBE_MS = 5000
const PAUSE_MS = 30_000

/** Knows the addresses of the API and of pictures and films. Finds another line when the present one fails. */
export class DomainManager {
  #apiBase = ''
  #checking = false
  /** Whether requests have failed with their line. What needs them is told once a line answers. */
  hasLostRequests = false
  #checkedAt = Number.NEGATIVE_INFINITY
  #refreshing = false
  #nextCheck: ReturnType<typeof setTimeout> | null = null

  constructor(
    private readonly store: KeyValueStore,
    /** Asks the service for its present addresses. */
    private readonly findDomainName: () => Promise<Json>,
  ) {
    const { api, cdn } = currentEdition().urls
    const enabled = store.readString('enable_url') ?? ''
    const media = store.readString('cdn_url') ?? ''
    this.#apiBase = ensureTrailingSlash(isTrusted(enabled) ? enabled : api)
    const cdnBase = isWebAddress(media) ? media : cdn
    setCdnBase(cdnBase)
    setNamedCdns([cdnBase, ...split(store.readString('cdn_address_list') ?? '')])
    globalThis.addEventListener?.('online', () => moments.networkBack.run())
    log(`域名管理器初始化: API=${this.#apiBase}, CDN=${cdnBase}`)
  }

  get apiBase(): string {
    return this.#apiBase
  }

  candidateHosts(): string[] {
    return unique([
      ...builtInHosts(),
      ...split(this.store.readString('address_list') ?? '').filter(isTrusted),
    ])
  }

  get isChecking(): boolean {
    return this.#checking
  }

  /** Whether a check may start now. One check runs at a time, and 30 s have to pass after each. */
  get mayCheck(): boolean {
    return !this.#checking && performance.now() - this.#checkedAt >= PAUSE_MS
  }

  /** Starts a check as soon as the rest after the last one is over. A running check looks after the failure itself. */
  checkAfterRest(): void {
    if (this.#checking || this.#nextCheck) return
    const check = () => {
      this.#nextCheck = null
      // Timers drop fractions of a millisecond, and so may run a moment before the rest is over.
      if (this.mayCheck) void this.checkDomains()
      else this.checkAfterRest()
    }
    this.#nextCheck = setTimeout(check, this.#checkedAt + PAUSE_MS - performance.now())
  }

  /**
   * Looks for a line that answers, and takes the first. When none does, it looks again after each rest. Never rejects.
   */
  async checkDomains(): Promise<void> {
    if (!this.mayCheck) return
    this.#checking = true
    let isFound = false
    try {
      for (const host of this.candidateHosts()) {
        if (!(await answers(host))) continue
        isFound = true
        if (host !== this.#apiBase) this.hasLostRequests = true
        this.#apiBase = host
        await this.store.write('enable_url', host)
        log(`API 域名切换成功: ${host}`)
        this.#tellIfAwaited()
        break
      }
      await this.refreshServerDomains('domainSwitch')
    } catch (error) {
      log.error('域名检查异常: ', error)
    } finally {
      this.#checking = false
      this.#checkedAt = performance.now()
      if (isFound) {
        // Requests may have failed since, which had still gone to the old line.
        this.#tellIfAwaited()
      } else {
        this.hasLostRequests = true
        this.checkAfterRest()
      }
    }
  }

  #tellIfAwaited(): void {
    if (!this.hasLostRequests) return
    this.hasLostRequests = false
    void moments.networkBack.run()
  }

  /** Stores the addresses that the service names, for the next check. Never rejects. */
  async refreshServerDomains(reason: 'coldStart' | 'domainSwitch'): Promise<void> {
    if (this.#refreshing) return
    this.#refreshing = true
    try {
      const answer = await this.findDomainName()
      if (!isJsonMap(answer)) return
      const api = addresses(answer.apiList, isTrusted)
      const cdn = addresses(answer.cdnList, isWebAddress)
      if (api.length > 0) {
        await this.store.write('address_list', api.join(','))
        log(`已更新服务端 API 域名列表(${reason}): ${api}`)
      }
      if (cdn.length > 0) {
        setNamedCdns(cdn)
        await this.store.write('cdn_address_list', cdn.join(','))
        log(`已更新服务端 CDN 域名列表(${reason}): ${cdn}`)
      }
    } catch (error) {
      log.error('刷新服务端域名列表失败: ', error)
    } finally {
      this.#refreshing = false
    }
  }
}

function ensureTrailingSlash(url: string): string {
  return url === '' || url.endsWith('/') ? url : `${url}/`
}

const builtInHosts = () =>
  unique([currentEdition().urls.api, ...buildSettings.furtherApis].map(ensureTrailingSlash))

/**
 * Whether an address may be used as a line: only with https, except on a host that the build names, such as the
 * developer's own machine.
 */
function isTrusted(url: string): boolean {
  if (url.startsWith('https://')) return true
  return builtInHosts().some((own) => url.startsWith(new URL('/', own).href))
}

const split = (list: string) =>
  list
    .split(',')
    .map((one) => one.trim())
    .filter(Boolean)
const unique = (list: string[]) => [...new Set(list)]
const addresses = (list: Json | undefined, isGood: (url: string) => boolean) =>
  (Array.isArray(list) ? list : [])
    .filter((one): one is string => typeof one === 'string' && isGood(one))
    .map(ensureTrailingSlash)

async function answers(host: string): Promise<boolean> {
  try {
    const { status } = await fetch(host, {
      method: 'HEAD',
      cache: 'no-store',
      signal: AbortSignal.timeout(PROBE_MS),
    })
    if (status < 500) return true
  } catch {
    // The line is dead, which the log says below.
  }
  log(`HTTP 探测失败: ${host}`)
  return false
}
