import { isForeground } from '~/core/appState'
import { type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { sleep, unawaited } from '~/core/signals'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'

/** The type of WeChat's answers to payments. */
const PAYMENT = 5
/** What the payment app has told the service may take a moment to arrive. */
const RETURN_MS = 500

export const UNKNOWN_RESULT = '支付结果确认中，请稍后查看'

const CANCELLED = '6001'
const REFUSED = '4000'
const alipayFailures: Readonly<Record<string, string>> = {
  [CANCELLED]: '已取消支付宝支付',
  5000: '请勿重复支付',
  // Under way, or not to be learned now: the user may have paid.
  8000: UNKNOWN_RESULT,
  6004: UNKNOWN_RESULT,
}

/** The seller who takes WeChat's next answer to a payment: the one who has sent the user there last. */
let waiting: WxPayResultListener | null = null

interface Seller {
  /** Ends with the view that sells. A payment that ends later still counts, but is not told here. */
  readonly signal: AbortSignal
  /** The user has paid: shows the new balance, and says so. */
  readonly onPaid: () => unknown
  /** Shows the present balance. The user may have paid, but no answer has come. */
  readonly onReturn: () => unknown
  /** A payment app has said that nothing was paid: whatever the user has more later comes from elsewhere. */
  readonly onNotPaid: () => void
  /** Whether the user has been told how the payment has ended, though no payment app has said so. */
  readonly isSettled: () => boolean
}

/** Hears for a view that sells something what has become of a payment, whoever answers, and tells the user. */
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

  /** The user is about to leave for a payment app, and may come back without an answer. */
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

  /** The next answer of WeChat to a payment is for this view. */
  awaitWeChat(): void {
    if (!this.#hearsWeChat)
      weChatService.onResponse((response) => this.onWxPayResponse(response), { signal: this.signal })
    this.#hearsWeChat = true
    waiting = this
    this.awaitReturn()
  }

  /** Never fails: whatever goes wrong after a payment must not look as if there had been none. */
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
