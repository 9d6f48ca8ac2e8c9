import { openOutside } from '../openOutside'
import type { Channel } from './Channel'
import { openCashier } from './openCashier'

/** The app's id in a build for the local service, whose page plays WeChat. */
const LOCAL_APP_ID = 'local-wechat'
const app = { name: '微信', page: '/web/wechat.html' }

/** On Android the SDK answers on a channel of its own. */
const eventChannels = ['wechat_sdk_events', 'native_wechat_events']

const PAYMENT = 5
const errCodes = { paid: 0, cancelled: -2, failed: -1 }

/** A page cannot reach the real WeChat, so that one counts as not installed. */
export const wechat: Channel = ({ files, openApp, emit }) => {
  let isThere = false
  const register = ({ appId }: { appId?: string }) => {
    isThere = appId === LOCAL_APP_ID
    return isThere
  }
  /** True when WeChat has opened; what the user does there is told later, or never. */
  const answerApp = (answer: unknown) => {
    if (answer) for (const channel of eventChannels) emit(channel, answer)
  }
  const open = async (message: object) => {
    const opened = isThere ? await openApp(app, { ...message, from: document.title }) : null
    void opened?.answer.then(answerApp)
    return opened !== null
  }
  return {
    initialize: register,
    registerApp: register,
    isWeChatInstalled: () => isThere,
    open: ({ url }) => (isThere ? open({ ask: 'open' }) : openOutside(url)),
    async shareImage({ filePath, scene, title }) {
      const picture = await files.read(filePath)
      return picture !== null && open({ ask: 'share', picture, scene, title })
    },
    async pay({ prepayId }) {
      const opened = isThere ? await openCashier(openApp, 'wechat', prepayId) : null
      void opened?.answer.then(({ result, times }) => {
        if (result === 'silent') return
        for (let i = 0; i < times; i++) answerApp({ type: PAYMENT, errCode: errCodes[result] })
      })
      return opened !== null
    },
  }
}
