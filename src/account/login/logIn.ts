import { deviceRiskService } from '~/core/sdk/DeviceRiskService'
import type { Session } from '~/core/session'
import { userScope } from '~/core/userScope'
import { handleLoginResult } from '../session/loginState'
import { loginApi } from './loginApi'
import { showLoginFailure } from './showLoginFailure'

interface LoginWay<Credentials> {
  request(credentials: Credentials, deviceId: string, signal: AbortSignal): Promise<Session>
  /** What the user reads when the service gives no reason that has a dialog of its own. */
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
}

/**
 * Logs in, whichever way the user has chosen. Gives whether the user is logged in now; if not, the user has
 * been told why. The answer is ignored when the page has closed or somebody else has logged in meanwhile.
 */
export async function logIn<Credentials>(
  { request, failureText }: LoginWay<Credentials>,
  credentials: Credentials,
  page: AbortSignal,
): Promise<boolean> {
  const signal = AbortSignal.any([page, userScope.signal])
  try {
    const deviceId = await deviceRiskService.readDeviceId()
    signal.throwIfAborted()
    const session = await request(credentials, deviceId, signal)
    signal.throwIfAborted()
    return await handleLoginResult(session)
  } catch (error) {
    if (!signal.aborted) void showLoginFailure(error, failureText, page)
    return false
  }
}
