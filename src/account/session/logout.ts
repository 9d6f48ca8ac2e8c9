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
/** How long a logout waits for calls and players to end. */
const FINISH_MS = 500

/** Quiet, since a user who logs out needn't know that the request has failed. */
const requestLogout = post('user/acct/login/logout', undefined, { quiet: true })

/** Logs the user out: tells the service, then ends everything of the session here. */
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
 * Ends a session without the user's doing: it has expired, another device took over, or the account was banned or
 * cancelled. The route guard then leads to the login page, also from an unfinished registration.
 */
export async function logoutLocally(message = ''): Promise<void> {
  if (userTokenProvider.state === null) return
  if (message) showToast(message)
  await endSession()
}

/**
 * Ends the session. The login state goes first and at once: a second call finds nobody logged in, and no answer that is
 * still under way can do anything for this user any more.
 */
async function endSession(): Promise<void> {
  userScope.end()
  publishLoginState(null, false)
  await clearStoredSessionKeys().catch((error) => log.error('清除本地存储失败: ', error))
}
