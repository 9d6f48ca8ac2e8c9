import type { OpenApp } from '../openApp'
import { askWitness } from './askWitness'
import type { Channel, ChannelHost } from './Channel'
import { openCashier } from './openCashier'

const app = { name: '微信', page: '/web/wechat.html' }

/** On Android the SDK answers on a channel of its own. */
const eventChannels = ['wechat_sdk_events', 'native_wechat_events']

const AUTHORISATION = 1
const PAYMENT = 5
const errCodes = { paid: 0, cancelled: -2, failed: -1 }

/** Asks the user who he is there. Undefined when there is no answer, null when WeChat has not opened. */
async function authorize(openApp: OpenApp, state: string) {
  const answer = await askWitness(openApp, 'weixin')
  if (!answer) return null
  const { result, code } = answer
  if (result === 'silent') return undefined
  if (result === 'agreed') return { type: AUTHORISATION, errCode: 0, code, state }
  if (result === 'foreign') return { type: AUTHORISATION, errCode: 0, code, state: 'another question' }
  const refusal =
    result === 'cancelled' ? { errCode: -2, errStr: '用户取消' } : { errCode: -4, errStr: '授权被拒绝' }
  return { type: AUTHORISATION, ...refusal, state }
}

/** What the user can be sent to WeChat for; pages of the local service play it. */
export const weChatVisits: Channel = ({ files, openApp, emit }) => {
  /** True when WeChat has opened; what the user does there is told later, or never. */
  const answerApp = (answer: unknown) => {
    if (answer) for (const channel of eventChannels) emit(channel, answer)
  }
  const open = async (message: object) => {
    const opened = await openApp(app, { ...message, from: document.title })
    void opened?.answer.then(answerApp)
    return opened !== null
  }
  return {
    async login({ state }) {
      const answer = await authorize(openApp, state)
      answerApp(answer)
      return answer !== null
    },
    open: () => open({ ask: 'open' }),
    async shareImage({ filePath, scene, title }) {
      const picture = await files.read(filePath)
      return picture !== null && open({ ask: 'share', picture, scene, title })
    },
    async pay({ prepayId }) {
      const opened = await openCashier(openApp, 'wechat', prepayId)
      void opened?.answer.then(({ result, times }) => {
        if (result === 'silent') return
        for (let i = 0; i < times; i++) answerApp({ type: PAYMENT, errCode: errCodes[result] })
      })
      return opened !== null
    },
  }
}

/** What a login answers where it tells nobody else. */
export const answerOfLogin = async ({ openApp }: ChannelHost, state: string): Promise<unknown> =>
  (await authorize(openApp, state)) ?? new Promise(() => {})
