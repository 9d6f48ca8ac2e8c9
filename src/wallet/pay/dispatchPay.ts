import { parseInt } from '~/core/json'
import { type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { latest } from '~/core/signals'
import { untilBack } from '~/core/untilBack'
import { openWebView } from '~/media/public'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NO_ANSWER, NOT_IMPLEMENTED } from '~/platform/Platform'
import { type Payment, UNKNOWN_RESULT } from './Payments'
import type { PayOrder, WxOrderInfo } from './PayOrder'
import type { Seller } from './Seller'

/** How long to wait for Alipay after the user's return. Alipay answers at once, but some phones lose the answer. */
const ANSWER_MS = 3000
/** The type of WeChat's responses about payments. */
const PAYMENT = 5
/** WeChat doesn't say which payment it answers: it is taken for the last one. */
const weChatAnswers = latest()

const alipayWords: Readonly<Record<string, string>> = {
  6001: '已取消支付宝支付',
  5000: '请勿重复支付',
  8000: UNKNOWN_RESULT,
  6004: UNKNOWN_RESULT,
}
/** Alipay's answers after which nothing was paid for certain. */
const refusals = ['6001', '4000']

/**
 * Passes an order on to the app or web page that takes the money. The payment tells the user how it ends: at once or,
 * for WeChat, when WeChat answers. Never fails, since the user may have paid. `title` is for web pages.
 */
export async function dispatchPay(seller: Seller, order: PayOrder, title: string): Promise<void> {
  if (isOhos()) return seller.showMessage('请使用华为支付')
  const { payType, contentString, aliOrder, gatewayUrl, wxOrderInfo } = order
  log(`dispatchPay enter: payType=${payType}, page=${contentString !== ''}, order=${aliOrder !== ''}`)
  switch (payType) {
    case 'WXPayApp':
      return contentString ? payOnPage(seller, contentString, title) : payWithWeChat(seller, wxOrderInfo)
    case 'AlipayApp':
      return aliOrder ? payWithAlipay(seller.payments.begin(seller), aliOrder) : undefined
    case 'LianAPPAlipay':
      return gatewayUrl ? payOnPage(seller, gatewayUrl, title) : undefined
    default:
      // Each way has its branch, or this does not compile.
      payType satisfies never
  }
}

/**
 * Opens a web page where the user pays. It closes with true if it has reported a payment, and thanked for it. Nobody
 * waits for that: a user who leaves it open, for the chat of a notice, may buy coins there too.
 */
function payOnPage(seller: Seller, url: string, title: string): void {
  if (seller.signal.aborted) return
  const payment = seller.payments.begin(seller)
  payment.isOnPage = true
  void openWebView(url, { title })
    .catch(() => undefined)
    .then((isPaid) => {
      payment.isOnPage = false
      return isPaid === true ? payment.onPaid(true) : payment.onUnclear()
    })
}

async function payWithWeChat(seller: Seller, order: WxOrderInfo): Promise<void> {
  const payment = seller.payments.begin(seller)
  const hear = (response: WeChatResponse) => hearWeChat(payment, response)
  weChatService.onResponse(hear, { signal: weChatAnswers.next() })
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
    if (!(await paying)) payment.onRefused('微信支付失败')
  } catch (error) {
    log.error('微信 pay 失败: ', error)
    const code = error instanceof ChannelError ? error.code : ''
    if (code === NOT_IMPLEMENTED) payment.onRefused('微信支付失败')
    else await payment.onUnclear(code === NO_ANSWER ? UNKNOWN_RESULT : '微信支付失败')
  }
}

function hearWeChat(payment: Payment, { type, errCode }: WeChatResponse): void {
  if (type !== PAYMENT) return
  log(`receive wx pay response: errCode=${errCode}`)
  if (errCode === 0) void payment.onPaid()
  else payment.onRefused(errCode === -2 ? '已取消微信支付' : '微信支付失败')
}

export async function payWithAlipay(payment: Payment, order: string): Promise<void> {
  const over = new AbortController()
  const answered = platform.channels
    .invoke('alipay_sdk', 'pay', { order, environment: 'online' })
    .then((result) => hearAlipay(payment, result))
    .catch((error) => {
      log.error('支付宝 pay 失败: ', error)
      const isMissing = error instanceof ChannelError && error.code === NOT_IMPLEMENTED
      return isMissing ? payment.onRefused('支付宝支付失败') : payment.onUnclear()
    })
    .finally(() => over.abort())
  const silent = untilBack(over.signal, ANSWER_MS).then(() => payment.onUnclear())
  // A late answer still counts, but the caller doesn't wait for it.
  await Promise.race([answered, silent.catch(() => answered)])
}

async function hearAlipay(payment: Payment, result: unknown): Promise<void> {
  const { resultStatus } = (result ?? {}) as { resultStatus?: unknown }
  const status = String(resultStatus ?? '')
  log(`handle ali pay result: status=${status}`)
  if (status === '9000') return payment.onPaid()
  const words = alipayWords[status] ?? '支付宝支付失败'
  return refusals.includes(status) ? payment.onRefused(words) : payment.onUnclear(words)
}
