import { isForeground } from '~/core/appState'
import { type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { sleep, unawaited } from '~/core/signals'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'

/** The type of WeChat's responses about payments. */
const PAYMENT = 5
/** How long to wait after the user's return, until the service has heard from the payment app. */
const RETURN_MS = 500

export const UNKNOWN_RESULT = '支付结果确认中，请稍后查看'

const CANCELLED = '6001'
const REFUSED = '4000'
const alipayFailures: Readonly<Record<string, string>> = {
  [CANCELLED]: '已取消支付宝支付',
  5000: '请勿重复支付',
  // The payment is still under way, or its result is unknown: the user may have paid.
  8000: UNKNOWN_RESULT,
  6004: UNKNOWN_RESULT,
}

/** The listener that gets WeChat's next answer to a payment: the last one to send the user there. */
let waiting: WxPayResultListener | null = null

interface Seller {
  /** Aborts when the view closes that sells. A later payment still counts, but this view doesn't tell of it. */
  readonly signal: AbortSignal
  /** Called when the user has paid: shows the new balance and tells the user. */
  readonly onPaid: () => unknown
  /** Called when the user is back without an answer: loads the balance, since they may have paid. */
  readonly onReturn: () => unknown
  /** Called when a payment app has said that nothing was paid. A later rise of the balance then has another cause. */
  readonly onNotPaid: () => void
  /** Whether the user has been told how the payment has ended, even without an answer from the payment app. */
  readonly isSettled: () => boolean
}

/** Hears how a payment has ended, for a view that sells something, and tells the user. */
export class WxPayResultListener {
  readonly signal: AbortSignal
  #hearsWeChat = false
  #awaitsReturn = false

  constructor(private readonly seller: Seller) {
    this.signal = seller.signal
  }

  showMessage(text: string): void {
    if (!this.signal.aborted) showToast(text)
  }

  /** Prepares for the user's visit to a payment app, from which they may come back without an answer. */
  awaitReturn(): void {
    if (this.#awaitsReturn || this.signal.aborted) return
    this.#awaitsReturn = true
    const back = (isBack: boolean) => {
      if (!isBack) return
      stop()
      this.#awaitsReturn = false
      this.#onAppResumed()
    }
    const stop = isForeground.subscribe(back, { signal: this.signal })
  }

  /** Takes WeChat's next answer to a payment for this view. */
  awaitWeChat(): void {
    if (!this.#hearsWeChat)
      weChatService.onResponse((response) => this.onWxPayResponse(response), { signal: this.signal })
    this.#hearsWeChat = true
    waiting = this
    this.awaitReturn()
  }

  /** Tells the seller of the payment. Never fails, since an error must not look as if the user hadn't paid. */
  async onPaid(): Promise<void> {
    if (!this.signal.aborted) await this.#show(this.seller.onPaid)
  }

  onNotPaid(message: string): void {
    this.seller.onNotPaid()
    this.showMessage(message)
  }

  async onUnknown(): Promise<void> {
    if (!this.seller.isSettled()) this.showMessage(UNKNOWN_RESULT)
    await this.reload()
  }

  async reload(): Promise<void> {
    if (!this.signal.aborted) await this.#show(this.seller.onReturn)
  }

  async onAlipayResult(result: unknown): Promise<void> {
    const { resultStatus } = (result ?? {}) as { resultStatus?: unknown }
    const status = String(resultStatus ?? '')
    log(`handle ali pay result: status=${status}`)
    if (status === '9000') return this.onPaid()
    const message = alipayFailures[status] ?? '支付宝支付失败'
    if (message === UNKNOWN_RESULT) return this.onUnknown()
    if (status === CANCELLED || status === REFUSED) this.onNotPaid(message)
    else this.showMessage(message)
  }

  onWxPayResponse({ type, errCode }: WeChatResponse): void {
    if (type !== PAYMENT || waiting !== this) return
    waiting = null
    log(`receive wx pay response: errCode=${errCode}`)
    if (errCode === 0) void this.onPaid()
    else this.onNotPaid(errCode === -2 ? '已取消微信支付' : '微信支付失败')
  }

  #onAppResumed(): void {
    unawaited(
      sleep(RETURN_MS, this.signal).then(() => this.reload()),
      (error) => log.error('The return from a payment was not followed', error),
    )
  }

  async #show(step: () => unknown): Promise<void> {
    try {
      await step()
    } catch (error) {
      log.error('After a payment the view could not be brought up to date', error)
    }
  }
}
