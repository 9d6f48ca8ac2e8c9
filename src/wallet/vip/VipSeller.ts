import { readStoredUserId } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { isOhos } from '~/platform/current'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { choosePayType } from '../pay/choosePayType'
import { createOrderAndPay, orderOnce } from '../pay/createOrderAndPay'
import { harmonyIap } from '../pay/HarmonyIap'
import { contractId, keptPayments } from '../pay/keptPayments'
import { UNKNOWN_RESULT } from '../pay/Payments'
import { CreatePayForm, type PayChoices, type PayType, parseRechargeOrder } from '../pay/PayOrder'
import { showPayTypeSheet } from '../pay/PayTypeSheet'
import { payApi } from '../pay/payApi'
import { Seller } from '../pay/Seller'
import { confirmVipAgreements } from './confirmVipAgreements'
import { dispatchCyclePay } from './dispatchCyclePay'
import type { VipTpl } from './VipCenterInfo'
import {
  isFirstCyclePay,
  membershipPayments,
  selectedTplOf,
  type VipCenterKey,
  type VipCenterNotifier,
  type VipCenterState,
  vipCenter,
} from './VipCenterNotifier'
import { vipApi } from './vipApi'

/** What a view that sells memberships decides. */
export interface VipShop {
  readonly key: VipCenterKey
  /** Whether the view is a sheet, which tells the service what has opened it. */
  readonly isSheet: boolean
  /** Whether the view shows the ways to pay. Otherwise the user is asked for the way. */
  readonly showsWays: boolean
}

/** Sells memberships for a view, until the view's signal aborts. */
export class VipSeller extends Seller {
  readonly vip: VipCenterNotifier
  /** Whether the user has agreed to automatic renewal in the view. */
  readonly agreementAccepted = new Value(false)
  /** The way to pay that the user has chosen in the view. */
  readonly chosenWay = new Value<PayType | null>(null)
  /** The seconds for which the selected plan's coupon is still valid. */
  readonly couponSeconds = new Value(0)

  constructor(
    readonly shop: VipShop,
    signal: AbortSignal,
  ) {
    const vip = vipCenter(shop.key)
    super(signal, membershipPayments())
    this.vip = vip
    vip.subscribe((now, before) => now.info !== before.info && this.#checkPrice(now, before), { signal })
  }

  /** The user has agreed to go on paying what they have read, and no other price. */
  #checkPrice(now: VipCenterState, before: VipCenterState): void {
    if (selectedTplOf(now)?.money !== selectedTplOf(before)?.money) this.agreementAccepted.set(false)
  }

  /** Sells the plan that is selected at the tap, whatever is selected or loaded before the user has paid. */
  async buy(): Promise<void> {
    const { vip, shop } = this
    if (this.isPaying.state) return
    const tpl = selectedTplOf(vip.state)
    if (!tpl) return this.showMessage('请先选择会员套餐')
    const hadContract = vip.state.info?.hasCyclePay === true
    if (tpl.cyclePay && (await this.#isSigning())) return
    if (isFirstCyclePay(vip.state) && !this.agreementAccepted.state) {
      const agreed = await confirmVipAgreements(vip.state.info, this.signal)
      if (!agreed || this.signal.aborted) return
      this.agreementAccepted.set(true)
    }
    if (isOhos()) return this.#buyOnHarmony(tpl)
    if (!preferredWay(this.#payTypes)) return this.showMessage('暂未获取到开通入口')
    const { tplName: name, money } = tpl
    const way = shop.showsWays
      ? this.way
      : await choosePayType(this.#payTypes, (offered) =>
          showPayTypeSheet({ name, money }, { offered, signal: this.signal }),
        )
    if (way === 'WXPayApp' && tpl.cyclePay) return this.#offerAlipay(tpl, hadContract)
    if (way) await this.#order(tpl, way, hadContract)
  }

  /** Whether a plan that renews itself is signed already, as far as anybody knows. The user is told so. */
  async #isSigning(): Promise<boolean> {
    const isUnderWay = await keptPayments.isUnderWay(contractId())
    if (isUnderWay) this.showMessage(this.payments.news || UNKNOWN_RESULT)
    return isUnderWay
  }

  /** The way to pay that the view marks as chosen. */
  get way(): PayType | null {
    const chosen = this.chosenWay.state
    return chosen && this.#payTypes.includes(chosen) ? chosen : preferredWay(this.#payTypes)
  }

  get #payTypes(): string {
    return this.vip.state.info?.payTypes ?? ''
  }

  /** Offers Alipay for a plan that renews itself, which WeChat can't pay for. */
  async #offerAlipay(tpl: VipTpl, hadContract: boolean): Promise<void> {
    const agreed = await showConfirmDialog(
      '微信购买会员暂不提供自动续费服务，请使用支付宝开通，或返回选择单次付费套餐。',
      {
        confirmText: '支付宝支付',
        cancelText: '返回',
        showTitle: !this.shop.isSheet,
        signal: this.signal,
      },
    )
    if (!agreed) return
    this.chosenWay.set('AlipayApp')
    await this.#order(tpl, 'AlipayApp', hadContract)
  }

  /** `hadContract` says whether the view knew of a contract at the tap. */
  async #order(tpl: VipTpl, payType: PayType, hadContract: boolean): Promise<void> {
    const { vip } = this
    const { tplId, cyclePay, money } = tpl
    const present = vip.state.info?.tplList.find((one) => one.tplId === tplId)
    if (!present) return this.showMessage('该套餐已下架，请重新选择')
    // A coupon may have ended while the user was asked how to pay.
    if (present.money !== money) return this.showMessage('价格已变化，请重新确认')
    if (!cyclePay) {
      return createOrderAndPay(this, () => this.#createOrder(tplId, payType), 'VIP开通')
    }
    const request = async () => {
      // The user may have signed in another window while this one asked them how to pay.
      if (await this.#isSigning()) return null
      // Whoever has signed before the view knows it, and taps again, would pay twice each month.
      if (!hadContract && (await vipApi.getVipCenterInfo({})).hasCyclePay) {
        await vip.load()
        return null
      }
      return requestCyclePay(tplId, payType)
    }
    await orderOnce(this, request, (result) => dispatchCyclePay(this, result, payType))
  }

  async #createOrder(tplId: number, payType: PayType) {
    const { key, isSheet } = this.shop
    const order = await payApi.createRechargeOrder({
      ...CreatePayForm.make({ payType, tplId, rechargeEntry: 'VipCenter' }),
      ...(isSheet && key.type && { triggerType: key.type }),
    })
    return parseRechargeOrder(order, payType)
  }

  async #buyOnHarmony({ productId, tplId, cyclePay }: VipTpl): Promise<void> {
    const productType = cyclePay ? 'autoRenewable' : 'nonRenewable'
    await harmonyIap.payRecharge(this, {
      productId,
      productType,
      rechargeEntry: 'My',
      tplId,
    })
  }
}

const byPreference: PayChoices = ['AlipayApp', 'WXPayApp']
const preferredWay = (payTypes: string): PayType | null =>
  byPreference.find((way) => payTypes.includes(way)) ?? null

async function requestCyclePay(tplId: number, agreementType: PayType) {
  const targetUserId = readStoredUserId() ?? 0
  if (targetUserId <= 0) throw new Error('未获取到用户信息')
  return vipApi.requestCyclePay({ targetUserId, agreementType, tplId })
}
