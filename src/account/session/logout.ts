import { moments } from '~/core/moments'
import { userTokenProvider } from '~/core/session'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { publishLoginState } from './loginState'
import { clearStoredSessionKeys } from './storedSession'

/** How long a logout waits for the service. */
const TELL_MS = 2000
/** How long it waits for what the user was doing to end. */
const FINISH_MS = 500

/** Quiet: a user who logs out need not know that the request has failed. */
const requestLogout = post('user/acct/login/logout', undefined, { quiet: true })

/** The user logs out: the service is told, then everything of the session ends here. */
export async function logout(): Promise<void> {
  const { signal } = userScope
  await Promise.race([moments.activitiesEnd.run(), sleep(FINISH_MS)])
  try {
    await Promise.race([requestLogout(), sleep(TELL_MS)])
  } catch (error) {
    log.error('退出登录请求失败: ', error)
  }
  // The session may have ended by itself meanwhile, and somebody else may have logged in.
  if (!signal.aborted) await endSession()
}

/**
 * The session ends without the user's doing: it has expired, another device took over, the account was
 * banned or cancelled. The route guard then leads to the login page, also from an unfinished registration.
 */
export async function logoutLocally(message = ''): Promise<void> {
  if (userTokenProvider.state === null) return
  if (message) showToast(message)
  await endSession()
}

/**
 * The login state goes first and at once: a second trigger finds nobody logged in, and no answer that is
 * still under way can do anything for this user any more.
 */
async function endSession(): Promise<void> {
  userScope.end()
  publishLoginState(null, false)
  await clearStoredSessionKeys().catch((error) => log.error('清除本地存储失败: ', error))
}
