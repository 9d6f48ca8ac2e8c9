import { parseInt } from '~/core/json'
import { weChatService } from '~/core/sdk/WeChatService'
import { untilBack } from '~/core/untilBack'
import { openWebView } from '~/media/public'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NO_ANSWER, NOT_IMPLEMENTED } from '~/platform/Platform'
import type { PayOrder, WxOrderInfo } from './PayOrder'
import type { WxPayResultListener } from './WxPayResultListener'

/** How long to wait for Alipay after the user's return. Alipay answers at once, but some phones lose the answer. */
const ANSWER_MS = 3000

/**
 * Passes an order on to the app or web page that takes the money. The listener tells the user how the payment ends: at
 * once or, for WeChat, when WeChat answers. Never fails, since the user may have paid. `title` is for web pages.
 */
export async function dispatchPay(
  listener: WxPayResultListener,
  order: PayOrder,
  title: string,
): Promise<void> {
  if (isOhos()) return listener.showMessage('请使用华为支付')
  const { payType, contentString, aliOrder, gatewayUrl, wxOrderInfo } = order
  log(`dispatchPay enter: payType=${payType}, page=${contentString !== ''}, order=${aliOrder !== ''}`)
  switch (payType) {
    case 'WXPayApp':
      return contentString ? payOnPage(listener, contentString, title) : payWithWeChat(listener, wxOrderInfo)
    case 'AlipayApp':
      return aliOrder ? payWithAlipay(listener, aliOrder) : undefined
    case 'LianAPPAlipay':
      return gatewayUrl ? payOnPage(listener, gatewayUrl, title) : undefined
    default:
      // Each way has its branch, or this does not compile.
      payType satisfies never
  }
}

/** Opens a web page where the user pays. The page closes with true if it has reported a payment. */
async function payOnPage(listener: WxPayResultListener, url: string, title: string): Promise<void> {
  if (listener.signal.aborted) return
  const isPaid = await openWebView(url, { title }).catch(() => undefined)
  await (isPaid === true ? listener.onPaid() : listener.reload())
}

async function payWithWeChat(listener: WxPayResultListener, order: WxOrderInfo): Promise<void> {
  listener.awaitWeChat()
  const paying = weChatService.pay({
    appId: order.appid,
    partnerId: order.partnerid,
    prepayId: order.prepayid,
    package: order.package,
    nonce: order.noncestr,
    timestamp: parseInt(order.timestamp),
    sign: order.sign,
  })
  try {
    if (!(await paying)) listener.onNotPaid('微信支付失败')
  } catch (error) {
    log.error('微信 pay 失败: ', error)
    const code = error instanceof ChannelError ? error.code : ''
    if (code === NO_ANSWER) await listener.onUnknown()
    else if (code === NOT_IMPLEMENTED) listener.onNotPaid('微信支付失败')
    // WeChat may still report a payment, which then counts.
    else listener.showMessage('微信支付失败')
  }
}

export async function payWithAlipay(listener: WxPayResultListener, order: string): Promise<void> {
  listener.awaitReturn()
  const over = new AbortController()
  const answered = platform.channels
    .invoke('alipay_sdk', 'pay', { order, environment: 'online' })
    .then((result) => listener.onAlipayResult(result))
    .catch((error) => {
      log.error('支付宝 pay 失败: ', error)
      const isMissing = error instanceof ChannelError && error.code === NOT_IMPLEMENTED
      return isMissing ? listener.onNotPaid('支付宝支付失败') : listener.onUnknown()
    })
    .finally(() => over.abort())
  const silent = untilBack(over.signal, ANSWER_MS).then(() => listener.onUnknown())
  // A late answer still counts, but the caller doesn't wait for it.
  await Promise.race([answered, silent.catch(() => answered)])
}
