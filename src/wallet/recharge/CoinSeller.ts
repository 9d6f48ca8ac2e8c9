import { isOhos } from '~/platform/current'
import { choosePayType } from '../pay/choosePayType'
import { createOrderAndPay } from '../pay/createOrderAndPay'
import { harmonyIap } from '../pay/HarmonyIap'
import type { PayType } from '../pay/PayOrder'
import { WxPayResultListener } from '../pay/WxPayResultListener'
import { type RechargeNotifier, type RechargeQuery, rechargeInfo } from './RechargeNotifier'
import type { RechargeTpl } from './RechargeRespDto'

/** What a view that sells coins brings with it. */
export interface CoinShop {
  readonly query: RechargeQuery
  readonly rechargeEntry: 'My' | 'Recom'
  /** What the user reads after a payment. */
  readonly paidText: string
  /** Asks how the user wants to pay. */
  readonly choose: (tpl: RechargeTpl, signal: AbortSignal) => Promise<PayType | undefined>
  /** The shop of HarmonyOS doesn't sell for this view. */
  readonly notOnHarmony?: boolean
}

/** Sells coins for one view, as long as its signal lasts. */
export class CoinSeller {
  readonly coins: RechargeNotifier
  readonly listener: WxPayResultListener
  /** The user has paid since the view has opened. */
  hasPaid = false
  /** The bought coins before the payment; null once the user has been told that there are more. */
  #before: number | null = null

  constructor(
    private readonly shop: CoinShop,
    signal: AbortSignal,
  ) {
    this.coins = rechargeInfo(shop.query)
    this.listener = new WxPayResultListener({
      signal,
      onPaid: () => {
        // Before the coins have loaded: who waits for a word on a slow network may pay again.
        this.#thank()
        return this.coins.load()
      },
      onNotPaid: () => {
        this.#before = null
      },
      isSettled: () => this.#before === null,
      onReturn: async () => {
        await this.coins.load()
        // Some payments are never answered: only the coins show them. HarmonyOS's shop tells by itself.
        const { info } = this.coins.state
        const hasMore = info !== null && this.#before !== null && info.rechargeBeans > this.#before
        if (hasMore && !isOhos()) this.#thank()
      },
    })
  }

  /** Once for a payment, whoever tells of it. */
  #thank(): void {
    if (this.#before !== null) this.listener.showMessage(this.shop.paidText)
    this.#before = null
    this.hasPaid = true
  }

  /** Orders a package and lets the user pay for it. */
  async buy(tpl: RechargeTpl): Promise<void> {
    const { coins, listener, shop } = this
    const { rechargeEntry } = shop
    const { info } = coins.state
    if (!info || coins.isPaying) return
    this.#before = info.rechargeBeans
    if (isOhos()) {
      const { productId, tplId } = tpl
      return shop.notOnHarmony
        ? listener.showMessage('请使用华为支付')
        : harmonyIap.payRecharge(coins, listener, { productId, tplId, rechargeEntry })
    }
    const payType = await choosePayType(info.payTypes, () => shop.choose(tpl, listener.signal))
    if (payType) {
      await createOrderAndPay(coins, listener, () => coins.createOrder(payType, rechargeEntry, tpl))
    }
  }
}
