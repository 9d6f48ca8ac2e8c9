import { weChatAuth } from '../../otherApps/weChatAuth'
import { logIn, loginWays } from '../logIn'
import { welcomeUser } from '../welcomeUser'

/** Logs in through WeChat. `setBusy` hears true while the user is in WeChat, and again once WeChat has answered. */
export async function logInByWeChat(page: AbortSignal, setBusy: (busy: boolean) => void): Promise<void> {
  const stop = weChatAuth.subscribe((purpose) => setBusy(purpose !== null))
  const code = await weChatAuth.authorize('login', page)
  stop()
  await finish(code, page, setBusy)
}

/** Goes on with the login of this `state`, for which the user was in WeChat when the phone has ended the app. */
export const resumeWeChat = async (state: string, page: AbortSignal, setBusy: (busy: boolean) => void) =>
  finish(await weChatAuth.resume(state, page), page, setBusy)

async function finish(code: string | null, page: AbortSignal, setBusy: (busy: boolean) => void) {
  if (!code) return
  setBusy(true)
  if ((await logIn(loginWays.weChat, { code }, page)) === 'done') await welcomeUser('微信登录成功！', page)
}
