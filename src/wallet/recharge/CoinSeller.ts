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
  /** What the user is told when he has paid. */
  readonly paidText: string
  /** Asks how he wants to pay. */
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

  constructor(
    private readonly shop: CoinShop,
    signal: AbortSignal,
  ) {
    this.coins = rechargeInfo(shop.query)
    this.listener = new WxPayResultListener({
      signal,
      onPaid: async () => {
        this.hasPaid = true
        await this.coins.load()
        this.listener.showMessage(shop.paidText)
      },
      onReturn: () => this.coins.load(),
    })
  }

  /** Orders a package and lets the user pay for it. */
  async buy(tpl: RechargeTpl): Promise<void> {
    const { coins, listener, shop } = this
    const { rechargeEntry } = shop
    const { info } = coins.state
    if (!info || coins.isPaying) return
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
