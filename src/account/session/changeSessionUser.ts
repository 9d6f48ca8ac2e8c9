import { currentSessionProvider, type Session } from '~/core/session'
import { log } from '~/platform/log'
import { getUserInfo, saveLoginInfo } from './storedSession'

/** Stores the user's new name or portrait, which their messages carry from now on. */
export async function changeSessionUser(
  fields: Partial<Pick<Session, 'nickname' | 'headPic'>>,
): Promise<void> {
  const session = currentSessionProvider.state
  const stored = getUserInfo()
  if (!session || !stored) return
  currentSessionProvider.set({ ...session, ...fields })
  try {
    await saveLoginInfo({ ...stored, ...fields })
  } catch (error) {
    log.error('更新本地用户信息失败: ', error)
  }
}
