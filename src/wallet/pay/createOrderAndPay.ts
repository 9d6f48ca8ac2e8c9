import { log } from '~/platform/log'
import { whyFailed } from '~/ui/feedback/errors'
import { dispatchPay } from './dispatchPay'
import type { PayOrder } from './PayOrder'
import type { Seller } from './Seller'

/** Orders something and lets the user pay for it, unless an order is under way. `title` is that of web pages. */
export function createOrderAndPay(
  seller: Seller,
  createOrder: () => Promise<PayOrder>,
  title = '充值',
): Promise<void> {
  return orderOnce(seller, createOrder, (order) => dispatchPay(seller, order, title))
}

/**
 * Makes an order, if one is needed, and hands it over for payment. Tells the user if the order fails; all else is told
 * by `handOver`.
 */
export async function orderOnce<Order>(
  seller: Seller,
  createOrder: () => Promise<Order | null>,
  handOver: (order: Order) => Promise<void>,
): Promise<void> {
  const { isPaying, signal } = seller
  if (isPaying.state || signal.aborted) return
  isPaying.set(true)
  try {
    const ordered = createOrder().catch((error) => {
      log.error('创建订单失败', error)
      seller.showMessage(whyFailed(error, '创建订单失败，请稍后重试'))
      return null
    })
    await seller.payments.takeStock()
    const order = await ordered
    if (order && !signal.aborted) await handOver(order)
  } finally {
    isPaying.set(false)
  }
}
