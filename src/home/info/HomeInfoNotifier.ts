import { AsyncNotifier } from '~/core/AsyncNotifier'
import { readStoredSessionId } from '~/core/KeyValueStore'
import { userTokenProvider } from '~/core/session'
import { perUser } from '~/core/userScope'
import { log } from '~/platform/log'
import { homeApi } from '../homeApi'
import type { HomeInfo } from './HomeInfo'

/**
 * What the service wants the home page to show. Loads with the login; if that fails, with the next refresh of a home
 * list.
 */
export class HomeInfoNotifier extends AsyncNotifier<HomeInfo> {
  constructor(session: AbortSignal) {
    super(requestHomeInfo, session)
  }
}

async function requestHomeInfo(signal: AbortSignal): Promise<HomeInfo> {
  const hasToken = Boolean(userTokenProvider.state)
  const isStored = Boolean(readStoredSessionId())
  log(`homeInfoProvider 检查: provider=${hasToken}, storage=${isStored}`)
  try {
    if (!hasToken || !isStored) throw new Error('未登录，无法获取首页数据')
    return await homeApi.requestHomeInfo({}, { signal })
  } catch (error) {
    if (!signal.aborted) log.error('首页数据加载失败', error)
    throw error
  }
}

export const homeInfoProvider = perUser((signal) => new HomeInfoNotifier(signal))
