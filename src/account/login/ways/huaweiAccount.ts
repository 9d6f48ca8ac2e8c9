import { isJsonMap, parseString } from '~/core/json'
import { answerOrBack } from '~/core/untilBack'
import { platform } from '~/platform/current'
import { log, masked } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { routeAfterLogin } from '../../session/postLoginRoute'
import { logIn, loginWays } from '../logIn'

const CHANNEL = 'native_huawei_quick_login'

/** Gives the masked number of the phone's Huawei account; empty when there is none. */
export async function fetchHuaweiAnonymousPhone(): Promise<string> {
  const answer = await platform.channels.invoke(CHANNEL, 'getQuickLoginAnonymousPhone')
  const phone = isJsonMap(answer) ? parseString(answer.anonymousPhone).trim() : ''
  log(`鸿蒙华为账号绑定号码: ${phone || 'none'}`)
  return phone
}

export async function logInByHuawei(page: AbortSignal): Promise<void> {
  try {
    const answer = await answerOrBack(platform.channels.invoke(CHANNEL, 'login'))
    if (page.aborted) return
    const { success, code, message } = isJsonMap(answer) ? answer : {}
    const known = success === true ? parseString(code) : ''
    log(`华为账号登录原生返回: success=${success}, code=${masked(known)}, message=${message}`)
    if (!known) return showToast(parseString(message) || loginWays.huawei.failureText)
    if ((await logIn(loginWays.huawei, { code: known }, page)) === 'done') routeAfterLogin()
  } catch (error) {
    log.error('华为账号登录流程异常: ', error)
    tellFailure(error, '华为账号登录拉起失败: ', page)
  }
}
