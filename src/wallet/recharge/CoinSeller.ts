import { isOhos } from '~/platform/current'
import { choosePayType } from '../pay/choosePayType'
import { createOrderAndPay } from '../pay/createOrderAndPay'
import { harmonyIap } from '../pay/HarmonyIap'
import type { PayType } from '../pay/PayOrder'
import type { PayTypeSheetOptions } from '../pay/PayTypeSheet'
import { Seller } from '../pay/Seller'
import { coinPayments, type RechargeNotifier, type RechargeQuery, rechargeInfo } from './RechargeNotifier'
import type { RechargeTpl } from './RechargeRespDto'

/** What a view that sells coins decides. */
export interface CoinShop {
  readonly query: RechargeQuery
  readonly rechargeEntry: 'My' | 'Recom'
  /** What the user reads after a payment. */
  readonly paidText: string
  /** Asks how the user wants to pay. */
  readonly choose: (tpl: RechargeTpl, options: PayTypeSheetOptions) => Promise<PayType | undefined>
}

/** Sells coins for a view, until the view's signal aborts. */
export class CoinSeller extends Seller {
  readonly coins: RechargeNotifier

  constructor(
    private readonly shop: CoinShop,
    signal: AbortSignal,
  ) {
    super(signal, coinPayments())
    this.coins = rechargeInfo(shop.query)
  }

  override get thanks(): string {
    return this.shop.paidText
  }

  /** Orders a package of coins and lets the user pay for it. */
  async buy(tpl: RechargeTpl): Promise<void> {
    const { coins, shop } = this
    const { rechargeEntry } = shop
    const { info } = coins.state
    if (!info || this.isPaying.state) return
    if (isOhos()) {
      const { productId, tplId } = tpl
      return harmonyIap.payRecharge(this, { productId, tplId, rechargeEntry })
    }
    const { signal } = this
    const payType = await choosePayType(info.payTypes, (offered) => shop.choose(tpl, { offered, signal }))
    if (!payType) return
    await createOrderAndPay(this, () => coins.createOrder(payType, rechargeEntry, tpl))
  }
}
