import { expect } from 'vitest'
import { soon } from '~/testing/soon'
import type { Service } from '../../service/startService'
import type { TestApp } from './testApp'
import { openOtherApps } from './testOtherApps'

/** The things that a user can do in a payment app. "silent" pays and "gone" doesn't; both send the app no answer. */
export type CashierAnswer = 'paid' | 'cancelled' | 'failed' | 'silent' | 'gone' | 'twice'

/**
 * Plays the user in the payment apps, which the local service stands in for: leaves the app, pays or doesn't, and
 * comes back.
 */
export async function playCashier(app: Pick<TestApp, 'phone'>, { url }: Service) {
  let next: CashierAnswer = 'paid'
  let meanwhile = () => {}
  /** The orders that the user has seen in the payment apps. */
  const seen: string[] = []
  let looks = 0
  const { Payments } = await import('~/wallet/pay/Payments')
  const { look } = Payments.prototype
  Payments.prototype.look = async function () {
    await look.call(this)
    looks++
  }

  /** Sets what the user does there from now on, and what happens elsewhere meanwhile. */
  function plan(answer: CashierAnswer, elsewhere = () => {}): void {
    next = answer
    meanwhile = elsewhere
    seen.length = 0
    looks = 0
  }

  /**
   * Resolves when the app has looked at the user's coins, a moment after the user is back from a payment app. Only then
   * the app has shown all its messages.
   */
  const isLookedAfter = () => soon(() => expect(looks).toBeGreaterThanOrEqual(seen.length))

  const pay = async (orderNo: string) => {
    const response = await fetch(`${url}api/cashier/pay`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ orderNo }),
    })
    return ((await response.json()) as { data: { receipt: string } }).data.receipt
  }

  async function visit(orderNo: string) {
    const answer = next
    next = 'paid'
    seen.push(orderNo)
    meanwhile()
    const isPaid = ['paid', 'silent', 'twice'].includes(answer)
    const receipt = isPaid ? await pay(orderNo) : undefined
    if (answer === 'twice') await pay(orderNo)
    const result = { twice: 'paid', gone: 'silent' }[answer as string] ?? answer
    return { result, times: answer === 'twice' ? 2 : 1, receipt }
  }

  const channels = {
    wechat_sdk: ['registerApp', 'pay'],
    alipay_sdk: ['pay'],
    native_iap: ['createPurchase', 'finishPurchase', 'queryUnfinishedPurchases', 'queryEnvironmentStatus'],
    native_alipay_cycle: ['startCycleSign'],
  }
  await openOtherApps(app, channels, ({ orderNo }) => visit(orderNo))
  app.phone.channels.answer('native_alipay_cycle', 'isAlipayInstalled', true)
  return { plan, seen, pay, isLookedAfter }
}
