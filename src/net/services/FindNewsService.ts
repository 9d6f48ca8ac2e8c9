import { parseJsonMap } from '~/core/json'
import { isLoggedIn, KeyValueStore, readStoredRegComplete } from '~/core/KeyValueStore'
import { log } from '~/platform/log'
import { appUpdateManager } from './AppUpdateManager'
import { appApi } from './appApi'
import { FindNewsResult, HomeCategoryResult } from './FindNewsResult'

/** Fetches the service's configuration for the app's start. Keeps the last one for a start without a network. */
export class FindNewsService {
  /** Whether the service has answered since the app's start. */
  hasAnswer = false
  #last: FindNewsResult | null = null
  #fetching: Promise<FindNewsResult> | null = null
  #refreshing: Promise<void> | null = null

  constructor(private readonly api: Pick<typeof appApi, 'findNews'> = appApi) {}

  /** Fetches the configuration, or takes the kept one. Rejects when there is neither. */
  async fetch(): Promise<FindNewsResult> {
    try {
      const result = await this.api.findNews({ startAdsVersion: 0, fontStyleVersion: 0 })
      await apply(result)
      this.#last = result
      this.hasAnswer = true
      return result
    } catch (error) {
      const cached = this.loadCached()
      if (!cached) throw error
      log.error('请求 findNews 失败，复用缓存: ', error)
      return cached
    }
  }

  /** Fetches the configuration, or joins a running fetch. */
  fetchOnce(): Promise<FindNewsResult> {
    this.#fetching ??= this.fetch().finally(() => {
      this.#fetching = null
    })
    return this.#fetching
  }

  async refreshIfLoggedIn(): Promise<void> {
    if (!isLoggedIn() || !readStoredRegComplete()) return
    try {
      await this.fetch()
    } catch (error) {
      log.error('预拉取 findNews 失败: ', error)
    }
  }

  /** Refreshes the configuration, or joins a running refresh. */
  refreshOnce(): Promise<void> {
    this.#refreshing ??= this.refreshIfLoggedIn().finally(() => {
      this.#refreshing = null
    })
    return this.#refreshing
  }

  loadCached(): FindNewsResult | null {
    if (this.#last) return this.#last
    const payload = KeyValueStore.current.readString('find_news_payload')
    if (!payload) return null
    try {
      this.#last = FindNewsResult.read(parseJsonMap(payload))
    } catch (error) {
      log.error('解析缓存 findNews 失败: ', error)
    }
    return this.#last
  }
}

async function apply(result: FindNewsResult): Promise<void> {
  const store = KeyValueStore.current
  await store.writeAll({
    find_news_payload: JSON.stringify(FindNewsResult.write(result)),
    find_news_timestamp: result.timestamp,
    find_news_refresh_start_ads: result.refreshStartAds,
  })
  appUpdateManager.checkAppUpdate(result.version)
  if (result.customerUrl) await store.write('find_news_customer_url', result.customerUrl)
  await store.writeAll({
    find_news_ai_record_num: result.largeModelRecordNum,
    find_news_ai_record_name: result.largeModelRecordName,
  })
  const version = result.homeCategory?.latestHomeCategoryVersion
  if (result.homeCategory && version && version > (store.readString('latest_home_category_version') ?? '')) {
    const { homeCategories } = HomeCategoryResult.write(result.homeCategory)
    await store.writeAll({
      latest_home_category_version: version,
      home_category_payload: JSON.stringify(homeCategories),
    })
  }
}

export const findNewsService = new FindNewsService()
