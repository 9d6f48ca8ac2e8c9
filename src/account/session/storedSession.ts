import { parseJsonMap } from '~/core/json'
import {
  KeyValueStore,
  keptSights,
  readStoredSessionId,
  readStoredUserId,
  sessionKeys,
} from '~/core/KeyValueStore'
import { Session } from '~/core/session'
import { log, masked } from '~/platform/log'

/** Gives the session that an earlier run has stored; null when there is none or it can't be read. */
export function getUserInfo(): Session | null {
  const stored = KeyValueStore.current.readString('user_info')
  log(`getUserInfo: jsonStr length = ${stored?.length ?? 0}`)
  if (!stored) return null
  try {
    return Session.read(parseJsonMap(stored))
  } catch (error) {
    log.error('解析用户信息失败: ', error)
    return null
  }
}

export async function saveLoginInfo(session: Session): Promise<void> {
  // The lists kept for the next start may belong to another user.
  if (readStoredUserId() !== session.userId)
    for (const key of keptSights) void KeyValueStore.current.remove(key)
  log(`开始保存登录信息: sessionId = ${masked(session.sessionId)}, userId = ${session.userId}`)
  await KeyValueStore.current.writeAll({
    session_id: session.sessionId,
    user_id: session.userId,
    nickname: session.nickname,
    head_pic: session.headPic,
    sex: session.sex,
    im_token: session.imToken,
    new_user: String(session.newUser),
    reg_complete: String(session.regComplete),
    user_type: session.userType,
    user_info: sessionText(session),
  })
  log(`saveBatch 完成，验证 sessionId = ${masked(readStoredSessionId())}`)
}

/** A new messaging token takes the place of the stored one. */
export async function saveImToken(imToken: string): Promise<void> {
  const session = getUserInfo()
  await KeyValueStore.current.writeAll({
    im_token: imToken,
    ...(session && { user_info: sessionText({ ...session, imToken }) }),
  })
}

/** Deletes the stored session. The last phone number stays, for the next login. */
export async function clearStoredSessionKeys(): Promise<void> {
  await Promise.all(sessionKeys.map((key) => KeyValueStore.current.remove(key)))
}

const sessionText = (session: Session) => JSON.stringify(Session.write(session))
