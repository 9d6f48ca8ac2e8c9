import { type BoxValue, ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import type { Channel } from './Channel'
import { openCashier } from './openCashier'

type Order = Readonly<Record<'orderNo' | 'productId' | 'productType', BoxValue>>

/**
 * HarmonyOS's own shop. It remembers a payment until the app says that the user has got the goods. An order is written
 * down before the cashier opens, since the app may end there; the cashier knows whether it has been paid.
 */
export const huaweiShop: Channel = ({ openApp, boxes, addresses }) => {
  // Each order has a key of its own, since other windows write down theirs too.
  const open = () => boxes.open('huawei_shop')
  const orders = async () => {
    const box = await open()
    return box.keys().map((orderNo) => box.get(orderNo) as Order)
  }
  const forget = async (orderNo: BoxValue) => (await open()).remove(String(orderNo))

  const unfinished = async () => {
    const asked = (await orders()).map(async (order) => {
      const receipt = await receiptOf(order, addresses.api).catch(() => null)
      return receipt ? purchaseOf(order, receipt) : []
    })
    return (await Promise.all(asked)).flat()
  }

  return {
    queryEnvironmentStatus: () => null,

    async createPurchase({ orderNo, productId, productType }) {
      const earlier = await unfinished()
      if (earlier.some((one) => one.productId === productId)) {
        throw new ChannelError('product_owned', 'The last purchase is not finished')
      }
      const order = { orderNo, productId, productType }
      await (await open()).put(String(orderNo), order)
      const opened = await openCashier(openApp, 'huawei', orderNo)
      if (!opened) {
        await forget(orderNo)
        throw new ChannelError(NOT_IMPLEMENTED, 'A browser has no shop')
      }
      const { result, receipt = '' } = await opened.answer
      if (result === 'paid') return purchaseOf(order, receipt)
      if (result === 'silent') return new Promise(() => {})
      await forget(orderNo)
      if (result === 'cancelled') throw new ChannelError('user_cancelled', '已取消')
      throw new ChannelError('pay_failed', '支付失败')
    },

    async finishPurchase({ purchaseOrderId }) {
      await forget(purchaseOrderId)
      return null
    },

    queryUnfinishedPurchases: async ({ productType }) =>
      (await unfinished()).filter((one) => one.productType === productType),
  }
}

const purchaseOf = ({ orderNo, productId, productType }: Order, receipt: string) => ({
  productId,
  productType,
  jwsPurchaseOrder: receipt,
  purchaseToken: `token ${orderNo}`,
  purchaseOrderId: orderNo,
})

/** The receipt of an order; null when the order hasn't been paid. */
async function receiptOf({ orderNo }: Order, api: string): Promise<string | null> {
  const response = await fetch(new URL('cashier/order', api), {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ orderNo }),
  })
  const { data } = (await response.json()) as { data: { receipt?: string } | null }
  return data?.receipt || null
}
