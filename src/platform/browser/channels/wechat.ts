import { ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import type { OpenApp } from '../openApp'
import { openOutside } from '../openOutside'
import type { Channel } from './Channel'
import { numberOfPhone } from './numberOfPhone'
import { openCashier } from './openCashier'

/** The app's id in a build for the local service, whose pages play WeChat. */
const LOCAL_APP_ID = 'local-wechat'
const app = { name: '微信', page: 'wechat.html' }

/** The channels for answers; on Android the SDK has a channel of its own. */
const eventChannels = ['wechat_sdk_events', 'native_wechat_events']

const AUTHORISATION = 1
const PAYMENT = 5
const errCodes = { paid: 0, cancelled: -2, failed: -1 }

/** Asks WeChat who the user is. Undefined when there is no answer, null when WeChat has not opened. */
async function authorize(openApp: OpenApp, state: string) {
  const answer = await (await import('./askIdentity')).askIdentity(openApp, 'weixin')
  if (!answer) return null
  const { result, code } = answer
  if (result === 'silent') return undefined
  if (result === 'agreed') return { type: AUTHORISATION, errCode: 0, code, state }
  if (result === 'foreign') return { type: AUTHORISATION, errCode: 0, code, state: 'another question' }
  const refusal =
    result === 'cancelled' ? { errCode: -2, errStr: '用户取消' } : { errCode: -4, errStr: '授权被拒绝' }
  return { type: AUTHORISATION, ...refusal, state }
}

/**
 * WeChat, played by a page of the local service. A page cannot reach the real WeChat, which counts as not installed.
 */
export const wechat: Channel = ({ files, openApp, emit, addresses }) => {
  let isLocal = false
  const register = ({ appId }: { appId?: string }) => {
    isLocal = appId === LOCAL_APP_ID
    return isLocal
  }
  /**
   * Whether WeChat was there at the last look. A browser opens a link to WeChat only right after the tap, which cannot
   * wait for a new look.
   */
  let isThere = false
  // A build for a real service may have no id of its own.
  const isInstalled = async () => {
    isThere = isLocal && (await numberOfPhone(addresses.web)) !== ''
    return isThere
  }
  const answerApp = (answer: unknown) => {
    if (answer) for (const channel of eventChannels) emit(channel, answer)
  }
  /**
   * Sends WeChat a message; true when WeChat has opened. An event tells later what the user has done there, or none
   * comes.
   */
  const open = async (message: object) => {
    const opened = isLocal ? await openApp(app, { ...message, from: document.title }) : null
    void opened?.answer.then(answerApp)
    return opened !== null
  }
  return {
    initialize: register,
    registerApp: register,
    isWeChatInstalled: isInstalled,
    async login({ state }) {
      const answer = isLocal ? await authorize(openApp, state) : null
      answerApp(answer)
      return answer !== null
    },
    open: ({ url }) => (isThere ? open({ ask: 'open' }) : openOutside(url)),
    async shareImage({ filePath, scene, title }) {
      const picture = await files.read(filePath)
      return picture !== null && open({ ask: 'share', picture, scene, title })
    },
    async pay({ prepayId }) {
      const opened = isLocal ? await openCashier(openApp, 'wechat', prepayId) : null
      void opened?.answer.then(({ result, times }) => {
        if (result === 'silent') return
        for (let i = 0; i < times; i++) answerApp({ type: PAYMENT, errCode: errCodes[result] })
      })
      return opened !== null
    },
  }
}

/** WeChat on HarmonyOS, where a login gives its answer as the result of the call. */
export const ohosWechat: Channel = (host) => ({
  ...wechat(host),
  async login({ state }) {
    const answer = await authorize(host.openApp, state)
    if (answer === null) throw new ChannelError(NOT_IMPLEMENTED, 'A browser has no WeChat')
    return answer ?? new Promise(() => {})
  },
})
