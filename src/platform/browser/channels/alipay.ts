import { ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import type { Channel } from './Channel'
import { openCashier } from './openCashier'

const statuses = { agreed: '9000', paid: '9000', cancelled: '6001', failed: '4000' }

export const orderNoOf = (order: string): string => new URLSearchParams(order).get('out_trade_no') ?? ''

const missing = () => new ChannelError(NOT_IMPLEMENTED, 'A browser has no Alipay')

export const alipay: Channel = ({ openApp }) => ({
  async auth() {
    const answer = await (await import('./askIdentity')).askIdentity(openApp, 'alipay')
    if (!answer) throw missing()
    const { result, code = '' } = answer
    if (result === 'silent') return new Promise(() => {})
    const details = new URLSearchParams({ success: 'true', result_code: '200', auth_code: code })
    const isAgreed = result === 'agreed'
    return {
      resultStatus: statuses[isAgreed || result === 'cancelled' ? result : 'failed'],
      result: isAgreed ? `${details}` : '',
    }
  },

  async pay({ order }) {
    const opened = await openCashier(openApp, 'alipay', orderNoOf(order))
    if (!opened) throw missing()
    const { result } = await opened.answer
    return result === 'silent' ? new Promise(() => {}) : { resultStatus: statuses[result] }
  },
})
