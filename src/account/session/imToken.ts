import { type RecordOf, record, secret, text } from '~/core/record'
import { userScope } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import { saveImToken } from './storedSession'

const RongTokenInfo = record('RongTokenInfo', { imToken: secret(text.strict()) })
export type RongTokenInfo = RecordOf<typeof RongTokenInfo>

const refreshImToken = post('user/acct/data/updateImToken', RongTokenInfo, { quiet: true })

/**
 * Fetches and stores a new token after the messaging service has refused the old one. Null on any failure.
 */
export async function saveRefreshedImToken(): Promise<string | null> {
  const { signal } = userScope
  try {
    const { imToken } = await refreshImToken({}, { signal })
    signal.throwIfAborted()
    if (!imToken) {
      log('刷新 IM token 为空')
      return null
    }
    await saveImToken(imToken)
    return imToken
  } catch (error) {
    log.error('刷新 IM token 失败: ', error)
    return null
  }
}
