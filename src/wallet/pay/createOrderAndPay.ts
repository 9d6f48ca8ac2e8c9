import { isAbort } from '~/core/signals'
import { log } from '~/platform/log'
import { hideLoadingOverlay } from '~/ui/feedback/loading'
import { dispatchPay } from './dispatchPay'
import type { PayOrder } from './PayOrder'
import type { WxPayResultListener } from './WxPayResultListener'

/** Keeps a second order from starting while one is under way. */
export interface PayingFlag {
  readonly isPaying: boolean
  setPaying(isPaying: boolean): void
}

/** Orders something and lets the user pay for it, once at a time. `title` stands above web pages. */
export function createOrderAndPay(
  flag: PayingFlag,
  listener: WxPayResultListener,
  createOrder: () => Promise<PayOrder>,
  title = '充值',
): Promise<void> {
  return orderOnce(flag, listener, createOrder, (order) => dispatchPay(listener, order, title))
}

/** Only a failed order is told as a failure here; what comes after it is told by `handOver` and the listener. */
export async function orderOnce<Order>(
  flag: PayingFlag,
  listener: WxPayResultListener,
  createOrder: () => Promise<Order>,
  handOver: (order: Order) => Promise<void>,
): Promise<void> {
  if (flag.isPaying || listener.signal.aborted) return
  flag.setPaying(true)
  try {
    const order = await createOrder().catch((error) => {
      log.error('创建订单失败', error)
      if (!isAbort(error)) listener.showMessage('创建订单失败，请稍后重试')
      return null
    })
    if (order && !listener.signal.aborted) await handOver(order)
  } finally {
    flag.setPaying(false)
    hideLoadingOverlay()
  }
}
