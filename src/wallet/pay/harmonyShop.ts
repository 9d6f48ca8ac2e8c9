import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError } from '~/platform/Platform'
import { OhosPurchaseResult } from './OhosPurchaseResult'
import { payApi } from './payApi'

// HarmonyOS's shop, and the way of its receipts to the service.

export const productTypes = { consumable: 0, nonConsumable: 1, autoRenewable: 2, nonRenewable: 3 } as const
export type HarmonyProductType = keyof typeof productTypes

/** The shop's code for a purchase that was finished before. */
const FINISHED = '1001860053'

/** Gives what the shop has sold and the app has not finished yet, as JSON. */
export async function unfinishedPurchases(type: HarmonyProductType): Promise<unknown[]> {
  const found = await askShop('queryUnfinishedPurchases', { productType: productTypes[type] }).catch(
    (error) => void log.error('查询未完成订单失败: ', error),
  )
  const purchases = Array.isArray(found) ? found : []
  log(`未完成订单查询结果: type=${type}, count=${purchases.length}`)
  return purchases
}

/** Settles purchases. Gives the ids of the orders whose receipt the service has taken. */
export async function settleAll(purchases: readonly unknown[]): Promise<string[]> {
  const settled: string[] = []
  for (const json of purchases) {
    try {
      const purchase = OhosPurchaseResult.read(json)
      // Without a token it could never be finished, and would be delivered at each start.
      if (!purchase.purchaseToken || !(await settle(purchase))) continue
      settled.push(purchase.purchaseOrderId)
      log(`补单成功 orderId=${purchase.purchaseOrderId}`)
    } catch (error) {
      log.error('单笔补单失败', error)
    }
  }
  return settled
}

/**
 * Sends the receipt to the service, then marks the purchase as finished in the shop. False if the service hasn't
 * taken the receipt: the purchase stays unfinished, and its receipt is sent again later.
 */
export async function settle(purchase: OhosPurchaseResult): Promise<boolean> {
  const { jwsPurchaseOrder, jwsSubscriptionStatus, productType, purchaseToken, purchaseOrderId } = purchase
  const receipts = {
    ...(jwsPurchaseOrder && { jwsPurchaseOrder }),
    ...(jwsSubscriptionStatus && { jwsSubscriptionStatus }),
  }
  if (Object.keys(receipts).length === 0) return false
  try {
    await payApi.notifyHarmony(receipts)
  } catch (error) {
    log.error(`上报华为订单失败 orderId=${purchaseOrderId}`, error)
    return false
  }
  if (!purchaseToken) return true
  await askShop('finishPurchase', { productType, purchaseToken, purchaseOrderId }).catch((error) => {
    if (error instanceof ChannelError && error.code === FINISHED) return
    log.error(`华为订单未能结束 orderId=${purchaseOrderId}`, error)
  })
  return true
}

export async function askShop(method: string, args?: object): Promise<unknown> {
  return platform.channels.invoke('native_iap', method, args)
}
