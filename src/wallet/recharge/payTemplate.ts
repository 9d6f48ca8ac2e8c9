import { isOhos } from '~/platform/current'
import { choosePayType } from '../pay/choosePayType'
import { createOrderAndPay } from '../pay/createOrderAndPay'
import { harmonyIap } from '../pay/HarmonyIap'
import type { PayType } from '../pay/PayOrder'
import type { WxPayResultListener } from '../pay/WxPayResultListener'
import type { RechargeNotifier } from './RechargeNotifier'
import type { RechargeTpl } from './RechargeRespDto'

/** A view that sells coins. */
export interface CoinSeller {
  readonly coins: RechargeNotifier
  readonly rechargeEntry: 'My' | 'Recom'
  readonly listener: WxPayResultListener
  /** False where the shop of HarmonyOS does not sell for the view. */
  readonly sellsOnHarmony: boolean
  /** Asks how the user wants to pay. */
  choose(tpl: RechargeTpl): Promise<PayType | undefined>
}

/** Orders a package of coins and lets the user pay for it. */
export async function payTemplate(seller: CoinSeller, tpl: RechargeTpl): Promise<void> {
  const { coins, rechargeEntry, listener } = seller
  const { info } = coins.state
  if (!info || coins.isPaying) return
  if (isOhos()) {
    const { productId, tplId } = tpl
    return seller.sellsOnHarmony
      ? harmonyIap.payRecharge(coins, listener, { productId, tplId, rechargeEntry })
      : listener.showMessage('请使用华为支付')
  }
  const payType = await choosePayType(info.payTypes, () => seller.choose(tpl))
  if (payType) {
    await createOrderAndPay(coins, listener, () => coins.createOrder(payType, rechargeEntry, tpl))
  }
}
