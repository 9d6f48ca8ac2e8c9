import { map } from '~/core/record'
import { post } from '~/net/endpoint'
import { type CreatePayForm, RechargeOrderResult } from './PayOrder'

/** The code that orders tells the user of a failure in its own words. */
const untoasted = { untoasted: true }

export const payApi = {
  createRechargeOrder: post('user/pay/recharge/order', RechargeOrderResult, untoasted).takes<
    CreatePayForm & { triggerType?: string }
  >(),
  /** For HarmonyOS's own shop; the answer names the order. */
  createHarmonyOrder: post('user/pay/recharge/orderWithHarmony', map(), untoasted).takes<{
    targetUserId: number
    productId: string
    tplId: number
    rechargeEntry: string
  }>(),
  /** Brings the shop's receipt, for which the service gives what was bought. It may be brought again. */
  notifyHarmony: post('user/pay/notify/harmony', undefined, { quiet: true }).takes<{
    jwsPurchaseOrder?: string
    jwsSubscriptionStatus?: string
  }>(),
}
