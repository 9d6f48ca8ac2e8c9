import { moments } from '~/core/moments'
import { type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { sleep, unawaited } from '~/core/signals'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import type { Deliveries } from './Deliveries'

/** The type of WeChat's responses about payments. */
const PAYMENT = 5
/** How long to wait after the user's return, until the service has heard from the payment app. */
const RETURN_MS = 500
/** The pauses between the looks for what was paid for: the service may hear of a payment much later than this app. */
const LOOKS_MS = [1000, 2000, 4000, 8000, 16_000, 32_000]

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

/** Hears how a payment has ended, and tells the user. Whatever sells something to a view extends this class. */
export abstract class WxPayResultListener {
  /** Whether the user has paid since the view was opened. */
  hasPaid = false
  /**
   * What the user has read of their last payment: nothing yet while it is "open"; with "refused" that nothing was paid,
   * which a later answer may correct. Null before the first payment, and after the thanks.
   */
  #payment: 'open' | 'refused' | null = null
  #hearsWeChat = false
  #awaitsReturn = false

  /** `signal` aborts when the view closes that sells. A later payment still counts, but this view doesn't tell of it. */
  constructor(
    readonly signal: AbortSignal,
    protected readonly deliveries: Deliveries,
  ) {
    // Some payments get no answer, and only the goods show that they have succeeded, whenever they come.
    const come = () => {
      if (this.#payment === 'open' && this.goodsProvePayment) this.#thank()
    }
    deliveries.subscribe(come, { signal })
  }

  /** What the user reads after a payment. */
  protected abstract readonly thanks: string
  /** Whether a payment without an answer has succeeded when the user owns more. */
  protected readonly goodsProvePayment: boolean = true
  /** Loads what the user owns, of which `deliveries` takes note. Never rejects. */
  protected abstract loadOwned(): Promise<void>

  /** Begins a payment. What the user has got before there was an order has another cause. */
  protected beginPayment(): void {
    this.#payment = 'open'
  }

  /** Thanks the user once for each payment, however many sources report it. */
  #thank(): void {
    if (this.#payment !== null) this.showMessage(this.thanks)
    this.#payment = null
    this.hasPaid = true
  }

  showMessage(text: string): void {
    if (!this.signal.aborted) showToast(text)
  }

  /** Prepares for the user's visit to a payment app, from which they may come back without an answer. */
  awaitReturn(): void {
    if (this.#awaitsReturn || this.signal.aborted) return
    this.#awaitsReturn = true
    const back = () => {
      this.#awaitsReturn = false
      this.#onAppResumed()
    }
    moments.userBack.add(back, { signal: this.signal, once: true })
  }

  /** Takes WeChat's next answer to a payment for this view. */
  awaitWeChat(): void {
    if (!this.#hearsWeChat)
      weChatService.onResponse((response) => this.onWxPayResponse(response), { signal: this.signal })
    this.#hearsWeChat = true
    waiting = this
    this.awaitReturn()
  }

  /** Never fails, since an error must not look as if the user hadn't paid. */
  async onPaid(): Promise<void> {
    if (this.#payment !== null) this.deliveries.due++
    // The user is told before their goods are loaded: someone who waits on a slow network might pay again.
    this.#thank()
    await this.reload()
  }

  /** Nothing was paid, so whatever the user gets from now on has another cause. */
  onNotPaid(message: string): void {
    this.#payment = 'refused'
    this.showMessage(message)
  }

  async onUnknown(): Promise<void> {
    if (this.#payment === 'open') this.showMessage(UNKNOWN_RESULT)
    await this.reload()
  }

  /** Loads what the user owns, since they may have paid, and goes on to do so until it has come. */
  async reload(): Promise<void> {
    if (!this.#awaitsGoods && this.signal.aborted) return
    const signal = this.deliveries.looks.next()
    await this.loadOwned()
    unawaited(this.#lookAgain(signal), (error) => log.error('What was paid for was not awaited', error))
  }

  /** After the view has closed reported payments still count: the next view must not say that they have brought nothing. */
  get #awaitsGoods(): boolean {
    return this.deliveries.due > 0 || (this.#payment === 'open' && !this.signal.aborted)
  }

  async #lookAgain(signal: AbortSignal): Promise<void> {
    for (const ms of LOOKS_MS) {
      await sleep(ms, signal)
      if (!this.#awaitsGoods) return
      await this.loadOwned()
    }
    // The goods of two payments may have come at once, and counted as those of one.
    this.deliveries.due = 0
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
    log(`receive wx pay response: errCode=${errCode}`)
    if (errCode === 0) {
      waiting = null
      void this.onPaid()
    } else if (this.#payment === 'open') {
      // This may be the late answer to an earlier payment, so that a success still counts.
      this.onNotPaid(errCode === -2 ? '已取消微信支付' : '微信支付失败')
    }
  }

  #onAppResumed(): void {
    unawaited(
      sleep(RETURN_MS, this.signal).then(() => this.reload()),
      (error) => log.error('The return from a payment was not followed', error),
    )
  }
}
