import { deviceRiskService } from '~/core/sdk/DeviceRiskService'
import type { Session } from '~/core/session'
import { userScope } from '~/core/userScope'
import { handleLoginResult } from '../session/loginState'
import { loginApi } from './loginApi'
import { showLoginFailure } from './showLoginFailure'

interface LoginWay<Credentials> {
  request(credentials: Credentials, deviceId: string, signal: AbortSignal): Promise<Session>
  /** What the user reads after a refusal that has no dialog of its own. */
  readonly failureText: string
}
const way = <Credentials>(row: LoginWay<Credentials>) => row

/** The ways to log in: what each sends, and what it says of a failure. */
export const loginWays = {
  mobile: way<{ mobile: string; code: string }>({
    request: (credentials, shuMeiDeviceId, signal) =>
      loginApi.loginByMobile({ ...credentials, shuMeiDeviceId }, { signal }),
    failureText: '登录失败，请检查验证码',
  }),
  weChat: way<{ code: string }>({
    request: ({ code }, shuMeiDeviceId, signal) =>
      loginApi.loginByWeChat({ code, shuMeiDeviceId }, { signal }),
    failureText: '微信登录失败，请稍后重试',
  }),
  carrier: way<{ loginToken: string }>({
    request: ({ loginToken }, shuMeiDeviceId, signal) =>
      loginApi.loginByCarrierToken({ loginToken, shuMeiDeviceId }, { signal }),
    failureText: '一键登录失败，请使用验证码登录',
  }),
  huawei: way<{ code: string }>({
    request: ({ code }, _, signal) => loginApi.loginByHuawei({ code }, { signal }),
    failureText: '华为账号一键登录失败，请稍后重试',
  }),
}

/**
 * How a login has ended. "failed": another way may work. "unanswered": the same way may work, too. "refused": the
 * account itself cannot log in, or nobody waits for the login any more.
 */
export type LoginEnd = 'done' | 'failed' | 'unanswered' | 'refused'

/**
 * Logs in, whichever way the user has chosen, and tells them when that fails. The answer is ignored when the page has
 * closed or somebody else has logged in meanwhile.
 */
export async function logIn<Credentials>(
  { request, failureText }: LoginWay<Credentials>,
  credentials: Credentials,
  page: AbortSignal,
): Promise<LoginEnd> {
  const signal = AbortSignal.any([page, userScope.signal])
  try {
    const deviceId = await deviceRiskService.readDeviceId()
    signal.throwIfAborted()
    const session = await request(credentials, deviceId, signal)
    signal.throwIfAborted()
    return (await handleLoginResult(session)) ? 'done' : 'refused'
  } catch (error) {
    return signal.aborted ? 'refused' : showLoginFailure(error, failureText, page)
  }
}
