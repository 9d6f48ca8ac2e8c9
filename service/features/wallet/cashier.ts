import { bodyText, CODE, type OpenCall, refuse } from '../../call'
import { open } from '../../feature'
import { purchases, receiptOf } from './Purchases'

function purchaseOf(call: OpenCall) {
  const purchase = purchases(call.world).find(bodyText(call, 'orderNo'))
  if (!purchase) throw refuse(CODE.badRequest, '订单不存在')
  if (!purchase.paidAt && purchase.isOver?.()) throw refuse(CODE.badRequest, '订单已关闭，请重新下单')
  return purchase
}

/** What the payment apps ask: they know an order by its number, and nobody is logged in there. */
export const cashierEndpoints = {
  'cashier/order': open((call) => {
    const purchase = purchaseOf(call)
    const { title, yuan, paidAt, userId } = purchase
    // Whoever pays for somebody else should know.
    const account = `${call.world.person(userId)?.nickname ?? ''} ID ${userId}`.trim()
    return { title, yuan, account, receipt: paidAt > 0 ? receiptOf(purchase) : '' }
  }),

  /** Takes the money, which cannot fail while the order is open. An order is paid once, however often it is asked. */
  'cashier/pay': open((call) => {
    const purchase = purchaseOf(call)
    purchases(call.world).pay(purchase)
    return { receipt: receiptOf(purchase) }
  }),
}
