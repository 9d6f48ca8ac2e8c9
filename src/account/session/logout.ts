import { KeyValueStore, readStoredSessionId } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userTokenProvider } from '~/core/session'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { publishLoginState } from './loginState'
import { clearStoredSessionKeys } from './storedSession'

/** How long a logout waits for the service. */
const TELL_MS = 2000
/** How long calls and players have to end. */
const FINISH_MS = 500

/** Quiet, since a user who logs out needn't know that the request has failed. */
const requestLogout = post('user/acct/login/logout', undefined, { quiet: true })

/** The login that its user is ending, and what they read when it has ended. */
let leaving: { readonly login: AbortSignal; readonly farewell: string } | null = null

/** Ends calls and players while the session is still valid, so that the person at the other end learns of it. */
export async function endActivities(): Promise<void> {
  await Promise.race([moments.activitiesEnd.run(), sleep(FINISH_MS)])
}

/** Logs the user out: tells the service, then ends everything of the session here. */
export async function logout(): Promise<void> {
  const { signal } = userScope
  leaving = { login: signal, farewell: '' }
  await endActivities()
  try {
    await Promise.race([requestLogout(), sleep(TELL_MS)])
  } catch (error) {
    log.error('退出登录请求失败: ', error)
  }
  // The session may have ended by itself meanwhile, and somebody else may have logged in.
  if (signal.aborted) return
  endLogin()
  await forgetSession()
}

/**
 * Closes the user's account with `request`, and ends the login. The service ends the session before its answer arrives,
 * if it arrives at all: whatever learns of that first, the user reads `farewell`.
 */
export async function closeAccount(request: () => Promise<unknown>, farewell: string): Promise<void> {
  const { signal } = userScope
  await endActivities()
  leaving = { login: signal, farewell }
  try {
    await request()
  } catch (error) {
    if (signal.aborted) return
    leaving = null
    throw error
  }
  if (!signal.aborted) await logoutLocally()
}

/**
 * Ends a session without the user's doing: it has expired, another device took over, or the account was banned or
 * cancelled. The route guard then leads to the login page, also from an unfinished registration.
 */
export async function logoutLocally(message = ''): Promise<void> {
  const sessionId = userTokenProvider.state
  if (sessionId === null) return
  // During a logout the service may refuse other requests before its answer to the logout arrives: that is no news.
  const words = userScope.signal === leaving?.login ? leaving.farewell : message
  if (words) showToast(words)
  void moments.loginLost.run()
  endLogin()
  // A window that has slept learns late that its session has ended: somebody may have logged in in another window since.
  const stored = await KeyValueStore.current.readAnew('session_id')
  // The next user may also have logged in in this window.
  if (readStoredSessionId() !== sessionId) return
  if (stored === null || stored === sessionId) await forgetSession()
  else platform.restart()
}

/**
 * Ends the login state, before anything else and at once: a second logout finds nobody logged in, and no answer that is
 * still under way can do anything for this user any more.
 */
function endLogin(): void {
  userScope.end()
  publishLoginState(null, false)
}

const forgetSession = () => clearStoredSessionKeys().catch((error) => log.error('清除本地存储失败: ', error))
