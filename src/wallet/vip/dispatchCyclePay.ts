import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NO_ANSWER } from '~/platform/Platform'
import { payWithAlipay } from '../pay/dispatchPay'
import { contractId } from '../pay/keptPayments'
import type { PayType } from '../pay/PayOrder'
import type { Seller } from '../pay/Seller'
import { wordsOf } from '../pay/wordsOf'
import type { CyclePayResult } from './VipCenterInfo'

/** Passes the order for a plan that renews itself on to Alipay; no other way to pay supports that. */
export async function dispatchCyclePay(
  seller: Seller,
  { content, agreementType, type }: CyclePayResult,
  payType: PayType,
): Promise<void> {
  if (isOhos()) return seller.showMessage('请使用华为支付')
  log(`dispatchCyclePay enter: agreementType=${agreementType || payType}, type=${type}`)
  if ((agreementType || payType) === 'AlipayApp') {
    if (type === 'PayAndSign') return payWithAlipay(seller.payments.begin(seller, contractId()), content)
    if (type === 'SignAndPay') return startAlipayCycleSign(seller, content)
  }
  seller.showMessage('当前支付方式暂不支持自动续费')
}

/** Lets the user sign in Alipay, which tells no result: the payment looks at the membership after their return. */
async function startAlipayCycleSign(seller: Seller, signParams: string): Promise<void> {
  const ask = (method: string, args?: object) => platform.channels.invoke('native_alipay_cycle', method, args)
  const isInstalled = await ask('isAlipayInstalled').catch(() => false)
  if (isInstalled !== true) return seller.showMessage('请先安装支付宝App')
  const payment = seller.payments.begin(seller, contractId())
  try {
    await ask('startCycleSign', { signParams })
    seller.showMessage('已拉起支付宝签约，请完成后返回查看结果')
  } catch (error) {
    log.error('拉起支付宝签约失败', error)
    // Alipay may have opened although it hasn't answered in time.
    if (error instanceof ChannelError && error.code === NO_ANSWER) return payment.onUnclear()
    payment.onRefused(wordsOf(error) || '拉起支付宝签约失败')
  }
}
