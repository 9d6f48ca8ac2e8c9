import { readStoredSessionId } from '~/core/KeyValueStore'
import { Notifier } from '~/core/Notifier'
import { userTokenProvider } from '~/core/session'
import { latest } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { log } from '~/platform/log'
import { homeApi } from '../homeApi'
import type { HomeInfo } from './HomeInfo'

/** The home page's configuration; null until it has come. A failed load keeps the last one. */
export class HomeInfoNotifier extends Notifier<HomeInfo | null> {
  readonly #loads

  constructor(signal: AbortSignal) {
    super(null)
    this.#loads = latest(signal)
  }

  async load(): Promise<void> {
    const signal = this.#loads.next()
    const hasToken = Boolean(userTokenProvider.state)
    const isStored = Boolean(readStoredSessionId())
    log(`homeInfoProvider 检查: provider=${hasToken}, storage=${isStored}`)
    try {
      if (!hasToken || !isStored) throw new Error('未登录，无法获取首页数据')
      const info = await homeApi.requestHomeInfo({}, { signal })
      if (!signal.aborted) this.publish(info)
    } catch (error) {
      if (!signal.aborted) log.error('首页数据加载失败', error)
    }
  }
}

export const homeInfoProvider = perUser((signal) => new HomeInfoNotifier(signal))
