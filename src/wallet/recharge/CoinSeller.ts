import { isOhos } from '~/platform/current'
import { choosePayType } from '../pay/choosePayType'
import { createOrderAndPay } from '../pay/createOrderAndPay'
import { harmonyIap } from '../pay/HarmonyIap'
import type { PayType } from '../pay/PayOrder'
import { WxPayResultListener } from '../pay/WxPayResultListener'
import {
  type RechargeNotifier,
  type RechargeQuery,
  type RechargeState,
  rechargeInfo,
} from './RechargeNotifier'
import type { RechargeTpl } from './RechargeRespDto'

/** What a view that sells coins decides. */
export interface CoinShop {
  readonly query: RechargeQuery
  readonly rechargeEntry: 'My' | 'Recom'
  /** What the user reads after a payment. */
  readonly paidText: string
  /** Asks how the user wants to pay. */
  readonly choose: (tpl: RechargeTpl, signal: AbortSignal) => Promise<PayType | undefined>
  /** True if HarmonyOS's shop isn't available in this view. */
  readonly notOnHarmony?: boolean
}

/** Sells coins for a view, until the view's signal aborts. */
export class CoinSeller {
  readonly coins: RechargeNotifier
  readonly listener: WxPayResultListener
  /** Whether the user has paid since the view was opened. */
  hasPaid = false
  /** The number of bought coins before the payment; null once the user has been told how the payment has ended. */
  #before: number | null = null

  constructor(
    private readonly shop: CoinShop,
    signal: AbortSignal,
  ) {
    this.coins = rechargeInfo(shop.query)
    this.listener = new WxPayResultListener({
      signal,
      onPaid: () => {
        // The user is told before the coins are loaded: someone who waits on a slow network might pay again.
        this.#thank()
        return this.coins.load()
      },
      onNotPaid: () => {
        this.#before = null
      },
      isSettled: () => this.#before === null,
      onReturn: () => this.coins.load(),
    })
    // Some payments get no answer, and only the coins show them, whenever they come. Payments in HarmonyOS's shop are
    // always told.
    const look = ({ info }: RechargeState) => {
      const hasMore = info !== null && this.#before !== null && info.rechargeBeans > this.#before
      if (hasMore && !isOhos()) this.#thank()
    }
    this.coins.subscribe(look, { signal })
  }

  /** Tells the user that they have paid, once for each payment, however many sources report it. */
  #thank(): void {
    if (this.#before !== null) this.listener.showMessage(this.shop.paidText)
    this.#before = null
    this.hasPaid = true
  }

  /** Orders a package of coins and lets the user pay for it. */
  async buy(tpl: RechargeTpl): Promise<void> {
    const { coins, listener, shop } = this
    const { rechargeEntry } = shop
    const { info } = coins.state
    if (!info || coins.isPaying) return
    if (isOhos()) {
      if (shop.notOnHarmony) return listener.showMessage('请使用华为支付')
      this.#before = info.rechargeBeans
      const { productId, tplId } = tpl
      return harmonyIap.payRecharge(coins, listener, { productId, tplId, rechargeEntry })
    }
    const payType = await choosePayType(info.payTypes, () => shop.choose(tpl, listener.signal))
    if (!payType) return
    await createOrderAndPay(coins, listener, async () => {
      const order = await coins.createOrder(payType, rechargeEntry, tpl)
      // Coins that came before there was an order have another cause.
      this.#before = coins.state.info?.rechargeBeans ?? null
      return order
    })
  }
}
