import { map } from '~/core/record'
import { post } from '~/net/endpoint'
import { type CreatePayForm, RechargeOrderResult } from './PayOrder'

export const payApi = {
  createRechargeOrder: post('user/pay/recharge/order', RechargeOrderResult).takes<
    CreatePayForm & { triggerType?: string }
  >(),
  /** Creates an order in HarmonyOS's own shop. The answer has the order's number. */
  createHarmonyOrder: post('user/pay/recharge/orderWithHarmony', map()).takes<{
    targetUserId: number
    productId: string
    tplId: number
    rechargeEntry: string
  }>(),
  /** Sends a receipt of the shop, for which the service delivers the goods. Sending a receipt twice does no harm. */
  notifyHarmony: post('user/pay/notify/harmony', undefined, { quiet: true }).takes<{
    jwsPurchaseOrder?: string
    jwsSubscriptionStatus?: string
  }>(),
}
