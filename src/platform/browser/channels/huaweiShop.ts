import { type BoxValue, ChannelError, NOT_IMPLEMENTED } from '../../Platform'
import type { Channel } from './Channel'
import { openCashier } from './openCashier'

type Purchase = Readonly<Record<string, BoxValue>>

/** HarmonyOS's own shop. It remembers what was paid until the app says that the user has it. */
export const huaweiShop: Channel = ({ openApp, boxes }) => {
  const open = () => boxes.open('huawei_shop')
  const unfinished = async () => ((await open()).get('unfinished') ?? []) as Purchase[]
  const keep = async (purchases: Purchase[]) => (await open()).put('unfinished', purchases as BoxValue[])

  return {
    queryEnvironmentStatus: () => null,

    async createPurchase({ orderNo, productId, productType }) {
      const earlier = await unfinished()
      if (earlier.some((one) => one.productId === productId)) {
        throw new ChannelError('product_owned', 'The last purchase is not finished')
      }
      const opened = await openCashier(openApp, 'huawei', orderNo)
      if (!opened) throw new ChannelError(NOT_IMPLEMENTED, 'A browser has no shop')
      const { result, receipt = '' } = await opened.answer
      if (result === 'cancelled') throw new ChannelError('user_cancelled', '已取消')
      if (result === 'failed') throw new ChannelError('pay_failed', '支付失败')
      const purchase = {
        productId,
        productType,
        jwsPurchaseOrder: receipt,
        purchaseToken: `token ${orderNo}`,
        purchaseOrderId: orderNo,
      }
      await keep([...(await unfinished()), purchase])
      if (result === 'silent') throw new ChannelError('system_error', 'The shop does not answer')
      return purchase
    },

    async finishPurchase({ purchaseToken }) {
      await keep((await unfinished()).filter((one) => one.purchaseToken !== purchaseToken))
      return null
    },

    queryUnfinishedPurchases: async ({ productType }) =>
      (await unfinished()).filter((one) => one.productType === productType),
  }
}
