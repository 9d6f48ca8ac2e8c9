import { isLoggedIn, readStoredUserId } from '~/core/KeyValueStore'
import { setCrashReportUserId } from '~/core/sdk/crashReport'
import {
  currentSessionProvider,
  isLoggedInProvider,
  LARGEST_USER_ID,
  Session,
  sessionLoadedProvider,
  userIdProvider,
  userTokenProvider,
} from '~/core/session'
import { userScope } from '~/core/userScope'
import { log, masked } from '~/platform/log'
import { beginLoginWork } from './loginWork'
import { shouldEnterFillInformation } from './postLoginRoute'
import { clearStoredSessionKeys, getUserInfo, saveLoginInfo } from './storedSession'

/** Publishes the login state. Pages react to each of its values at once, so they always change in this order. */
export function publishLoginState(session: Session | null, isComplete: boolean): void {
  userTokenProvider.set(session?.sessionId ?? null)
  userIdProvider.set(session?.userId ?? null)
  currentSessionProvider.set(session)
  isLoggedInProvider.set(isComplete)
  void setCrashReportUserId(session ? String(session.userId) : '')
}

/**
 * Takes up the session of any kind of login. Gives whether the user is now logged in: false when somebody has logged
 * out, or logged in anew, while the session was being saved.
 */
export async function handleLoginResult(session: Session): Promise<boolean> {
  log(`登录返回数据: ${Session.print(session)}`)
  if (!session.sessionId || !session.userId) throw new Error('登录失败：返回数据格式错误')
  // Nobody would get this user's messages, and a number of more than 53 bits has become somebody else's.
  if (session.userId > LARGEST_USER_ID)
    throw new Error(`登录失败：userId ${session.userId} > ${LARGEST_USER_ID}`)
  userScope.end()
  return takeUp(session, userScope.signal, '保存登录信息到本地存储失败: ')
}

/** Counts the session as logged in, now that the user's profile is complete. */
export async function finishRegistration(session: Session, signal: AbortSignal): Promise<void> {
  await takeUp({ ...session, regComplete: true }, signal, '更新本地注册完成信息失败: ')
}

/**
 * Stores a session and makes it the current one, even when the disk refuses it. Gives false if the session has ended
 * meanwhile.
 */
async function takeUp(session: Session, signal: AbortSignal, notStored: string): Promise<boolean> {
  try {
    await saveLoginInfo(session)
  } catch (error) {
    log.error(notStored, error)
  }
  if (signal.aborted) return false
  publishLoginState(session, session.regComplete)
  if (session.regComplete) void beginLoginWork({ session, restored: false, signal })
  return true
}

/** Logs in again with the session that an earlier run has stored. A session with an unfinished profile is deleted. */
async function restoreLoginState(): Promise<void> {
  if (!isLoggedIn()) return
  const session = getUserInfo()
  if (!session || readStoredUserId() === null) return
  if (shouldEnterFillInformation(null)) return clearStoredSessionKeys()
  log(`从本地存储恢复登录状态。SessionId: ${masked(session.sessionId)}, UserId: ${session.userId}`)
  publishLoginState(session, true)
  const { signal } = userScope
  setTimeout(() => signal.aborted || void beginLoginWork({ session, restored: true, signal }))
}

/** Restores the login, once a start. The pages open afterwards, even after a failure. */
export async function restoreLoginStateTask(): Promise<void> {
  try {
    await restoreLoginState()
  } catch (error) {
    log.error('恢复登录状态失败: ', error)
  } finally {
    sessionLoadedProvider.set(true)
  }
}
