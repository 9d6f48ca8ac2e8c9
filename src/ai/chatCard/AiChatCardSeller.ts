import { Value } from '~/core/Notifier'
import { sleep } from '~/core/signals'
import { isOhos } from '~/platform/current'
import { choosePayType } from '~/wallet/pay/choosePayType'
import { createOrderAndPay } from '~/wallet/pay/createOrderAndPay'
import { CreatePayForm, type PayOrder, type PayType, parseRechargeOrder } from '~/wallet/pay/PayOrder'
import { showPayTypeSheet } from '~/wallet/pay/PayTypeSheet'
import { payApi } from '~/wallet/pay/payApi'
import { Seller } from '~/wallet/pay/Seller'
import { type AIPayBean, type AITplBean, hasEndlessCard } from '../models/AIPayBean'
import { type AiChatCardNotifier, chatCards, preferredPlan } from './AiChatCardNotifier'

/** How long a user who leaves may be held back by a slow line. */
const FAREWELL_MS = 1000

/** Sells cards for one companion, as long as `signal` lasts. */
export class AiChatCardSeller extends Seller {
  readonly cards: AiChatCardNotifier
  /** The plan that the user has tapped; 0 before that. */
  readonly chosenId = new Value(0)
  #hasOfferedCoupon = false

  constructor(robotId: number, signal: AbortSignal) {
    const cards = chatCards(robotId)
    super(signal, cards.payments)
    this.cards = cards
  }

  get #info(): AIPayBean | null {
    return this.cards.state.data?.info ?? null
  }

  /** The plan that is marked in the view. */
  get plan(): AITplBean | null {
    const info = this.#info
    if (!info) return null
    return info.tplList.find(({ tplId }) => tplId === this.chosenId.state) ?? preferredPlan(info)
  }

  /** Loads the cards anew, since an offer may have ended. The marked plan stays marked, whatever it costs now. */
  renew(): Promise<void> {
    if (this.plan) this.chosenId.set(this.plan.tplId)
    return this.cards.load()
  }

  async buy(): Promise<void> {
    const { plan } = this
    const info = this.#info
    if (!plan || !info || this.isPaying.state || hasEndlessCard(info)) return
    if (isOhos()) return this.showMessage('请使用华为支付')
    const { tplName: name, money, tplId } = plan
    const payType = await choosePayType(info.payTypes, (offered) =>
      showPayTypeSheet({ name, money }, { offered, signal: this.signal }),
    )
    if (!payType) return
    if (this.plan?.money !== money) return this.showMessage('价格已变化，请重新确认')
    await createOrderAndPay(this, () => this.#createAiRechargeOrder(payType, tplId))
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
    return parseRechargeOrder(await payApi.createRechargeOrder(form), payType)
  }
}
