import { openOutside } from '../openOutside'
import type { Channel } from './Channel'

/** The app's id in a build for the local service, whose pages play WeChat. */
const LOCAL_APP_ID = 'local-wechat'

/** A page cannot reach the real WeChat, so that one counts as not installed. */
export const wechat: Channel = (host) => {
  let isThere = false
  const register = ({ appId }: { appId?: string }) => {
    isThere = appId === LOCAL_APP_ID
    return isThere
  }
  const visit = (method: string) => async (args: object) =>
    isThere && (await import('./weChatVisits')).weChatVisits(host)[method]?.(args)
  return {
    initialize: register,
    registerApp: register,
    isWeChatInstalled: () => isThere,
    login: visit('login'),
    open: (args) => (isThere ? visit('open')(args) : openOutside(args.url)),
    shareImage: visit('shareImage'),
    pay: visit('pay'),
  }
}

/** On HarmonyOS a login answers its call. */
export const ohosWechat: Channel = (host) => ({
  ...wechat(host),
  login: async ({ state }) => (await import('./weChatVisits')).answerOfLogin(host, state),
})
