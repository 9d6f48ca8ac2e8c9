import type { Service } from '../../service/startService'
import type { TestApp } from './testApp'
import { openOtherApps } from './testOtherApps'

export type CashierAnswer = 'paid' | 'cancelled' | 'failed' | 'silent' | 'twice'

/**
 * Plays the user in the payment apps, which the local service stands in for: he leaves the app, pays or doesn't, and
 * comes back. `answers` holds what he does next; with none he pays.
 */
export async function playCashier(app: Pick<TestApp, 'phone'>, { url }: Service) {
  const answers: CashierAnswer[] = []
  /** The orders that the user has seen there. */
  const seen: string[] = []

  const pay = async (orderNo: string) => {
    const response = await fetch(`${url}api/cashier/pay`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ orderNo }),
    })
    return ((await response.json()) as { data: { receipt: string } }).data.receipt
  }

  async function visit(orderNo: string) {
    const answer = answers.shift() ?? 'paid'
    seen.push(orderNo)
    const isPaid = answer !== 'cancelled' && answer !== 'failed'
    const receipt = isPaid ? await pay(orderNo) : undefined
    if (answer === 'twice') await pay(orderNo)
    const times = answer === 'twice' ? 2 : 1
    return { result: answer === 'twice' ? 'paid' : answer, times, receipt }
  }

  const channels = {
    wechat_sdk: ['registerApp', 'pay'],
    alipay_sdk: ['pay'],
    native_iap: ['createPurchase', 'finishPurchase', 'queryUnfinishedPurchases', 'queryEnvironmentStatus'],
    native_alipay_cycle: ['startCycleSign'],
  }
  await openOtherApps(app, channels, ({ orderNo }) => visit(orderNo))
  app.phone.channels.answer('native_alipay_cycle', 'isAlipayInstalled', true)
  return { answers, seen, pay }
}
