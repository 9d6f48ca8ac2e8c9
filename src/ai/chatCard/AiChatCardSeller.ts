import type { AsyncState } from '~/core/AsyncNotifier'
import { Value } from '~/core/Notifier'
import { sleep } from '~/core/signals'
import { isOhos } from '~/platform/current'
import { choosePayType } from '~/wallet/pay/choosePayType'
import { createOrderAndPay, type PayingFlag } from '~/wallet/pay/createOrderAndPay'
import { CreatePayForm, type PayOrder, type PayType, parseRechargeOrder } from '~/wallet/pay/PayOrder'
import { showPayTypeSheet } from '~/wallet/pay/PayTypeSheet'
import { payApi } from '~/wallet/pay/payApi'
import { WxPayResultListener } from '~/wallet/pay/WxPayResultListener'
import { type AIPayBean, type AITplBean, hasEndlessCard } from '../models/AIPayBean'
import { AiChatCardNotifier, type ChatCards, preferredPlan } from './AiChatCardNotifier'

/** How long a user who leaves may be held back by a slow line. */
const FAREWELL_MS = 1000

/** Sells cards for one companion, as long as `signal` lasts. */
export class AiChatCardSeller implements PayingFlag {
  readonly cards: AiChatCardNotifier
  readonly paying = new Value(false)
  /** The plan that the user has tapped; 0 before that. */
  readonly chosenId = new Value(0)
  /** Whether the user has paid since the view has opened. */
  hasPaid = false
  #hasOfferedCoupon = false
  /** The user's card before the payment; null once the user has been told how the payment has ended. */
  #before: AIPayBean | null = null
  readonly #listener: WxPayResultListener

  constructor(
    robotId: number,
    readonly signal: AbortSignal,
  ) {
    this.cards = new AiChatCardNotifier(robotId, signal)
    this.#listener = new WxPayResultListener({
      signal,
      onPaid: () => {
        this.#thank()
        return this.cards.load()
      },
      onNotPaid: () => {
        this.#before = null
      },
      isSettled: () => this.#before === null,
      onReturn: () => this.cards.load(),
    })
    // Some payments are never answered: then only the user's card shows that they have succeeded, whenever it comes.
    const look = ({ data }: AsyncState<ChatCards>) => {
      if (data && this.#before && hasMore(data.info, this.#before)) this.#thank()
    }
    this.cards.subscribe(look, { signal })
  }

  get isPaying(): boolean {
    return this.paying.state
  }

  setPaying(isPaying: boolean): void {
    this.paying.set(isPaying)
  }

  /** The plan that is marked in the view. */
  get plan(): AITplBean | null {
    const info = this.cards.state.data?.info
    if (!info) return null
    return info.tplList.find(({ tplId }) => tplId === this.chosenId.state) ?? preferredPlan(info)
  }

  async buy(): Promise<void> {
    const { plan } = this
    const info = this.cards.state.data?.info
    if (!plan || !info || this.isPaying || hasEndlessCard(info)) return
    if (isOhos()) return this.#listener.showMessage('请使用华为支付')
    const { tplName: name, money, tplId } = plan
    const payType = await choosePayType(info.payTypes, () =>
      showPayTypeSheet({ name, money }, { signal: this.signal }),
    )
    if (!payType) return
    await createOrderAndPay(this, this.#listener, () => this.#createAiRechargeOrder(payType, tplId))
  }

  /**
   * Whether the sheet may close. A user who leaves without a card is offered a coupon, once. Asking the service for a
   * coupon hands it out, so the app asks only now; a coupon that comes too late is there the next time.
   */
  async mayClose(): Promise<boolean> {
    if (this.hasPaid || this.#hasOfferedCoupon) return true
    this.#hasOfferedCoupon = true
    const offered = await Promise.race([this.cards.queryCoupon(), sleep(FAREWELL_MS)])
    if (!offered?.hasCoupon) return true
    this.chosenId.set(0)
    await Promise.race([this.cards.reloadChanged(), sleep(FAREWELL_MS)])
    return false
  }

  async #createAiRechargeOrder(payType: PayType, tplId: number): Promise<PayOrder> {
    const { robotId } = this.cards
    const form = CreatePayForm.make({ payType, tplId, rechargeEntry: 'AIChat', robotId })
    const order = await payApi.createRechargeOrder(form)
    // A card that came before there was an order has another cause.
    this.#before = this.cards.state.data?.info ?? null
    return parseRechargeOrder(order, payType)
  }

  /** Thanks for a payment once, whether its answer or the card tells of it. */
  #thank(): void {
    if (this.#before) this.#listener.showMessage('充值成功')
    this.#before = null
    this.hasPaid = true
  }
}

const hasMore = (now: AIPayBean, before: AIPayBean): boolean =>
  hasEndlessCard(now) || now.payExpireTime > before.payExpireTime
