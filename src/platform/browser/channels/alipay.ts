import { ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import type { Channel } from './Channel'
import { openCashier } from './openCashier'

const statuses = { paid: '9000', cancelled: '6001', failed: '4000' }

export const orderNoOf = (order: string): string => new URLSearchParams(order).get('out_trade_no') ?? ''

export const alipay: Channel = ({ openApp }) => ({
  async pay({ order }) {
    const opened = await openCashier(openApp, 'alipay', orderNoOf(order))
    if (!opened) throw new ChannelError(NOT_IMPLEMENTED, 'A browser has no Alipay')
    const { result } = await opened.answer
    return result === 'silent' ? new Promise(() => {}) : { resultStatus: statuses[result] }
  },
})
