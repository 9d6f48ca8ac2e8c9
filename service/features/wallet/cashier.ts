import { bodyText, CODE, type OpenCall, refuse } from '../../call'
import { open } from '../../feature'
import { purchases, receiptOf } from './Purchases'

function purchaseOf(call: OpenCall) {
  const purchase = purchases(call.world).find(bodyText(call, 'orderNo'))
  if (!purchase) throw refuse(CODE.badRequest, '订单不存在')
  if (!purchase.paidAt && purchase.isOver?.()) throw refuse(CODE.badRequest, '订单已关闭，请重新下单')
  return purchase
}

/** The endpoints for payment apps, which know an order by its number; no user is logged in there. */
export const cashierEndpoints = {
  'cashier/order': open((call) => {
    const purchase = purchaseOf(call)
    const { title, yuan, paidAt, userId } = purchase
    // The account is named, since a user who pays for somebody else should know.
    const account = `${call.world.person(userId)?.nickname ?? ''} ID ${userId}`.trim()
    return { title, yuan, account, receipt: paidAt > 0 ? receiptOf(purchase) : '' }
  }),

  /** Takes the money for an open order, which never fails. A repeated request pays nothing twice. */
  'cashier/pay': open((call) => {
    const purchase = purchaseOf(call)
    purchases(call.world).payElsewhere(purchase)
    return { receipt: receiptOf(purchase) }
  }),
}
