import { setMaxListeners } from 'node:events'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { type Service, startService } from '../../service/startService'
import { enterApp, soon, startTheApp, type TestApp } from './testApp'
import { type CashierAnswer, playCashier } from './testCashier'

// Buying coins, from the tap to the service's ledger.

let service: Service
let app: TestApp
let cashier: Awaited<ReturnType<typeof playCashier>>

const me = () => app.session.userIdProvider.state ?? 0
const order = (body: object) => fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify(body) })

beforeAll(async () => {
  setMaxListeners(0)
  service = await startService({ port: 0, quiet: true })
  app = await startTheApp(service)
  cashier = await playCashier(app, service)
}, 60_000)
afterAll(async () => {
  await service?.close()
  vi.unstubAllGlobals()
})
beforeEach(() => enterApp(app, '13800000002'))

/** A view that sells coins, as the recharge page is one; ended by the returned function. */
async function openSeller(choose?: 'WXPayApp' | 'AlipayApp') {
  const { rechargeInfo } = await import('~/wallet/recharge/RechargeNotifier')
  const { WxPayResultListener } = await import('~/wallet/pay/WxPayResultListener')
  const { payTemplate } = await import('~/wallet/recharge/payTemplate')
  const page = new AbortController()
  const coins = rechargeInfo({ kind: 'normal' })
  const onPaid = vi.fn(() => coins.load())
  const listener = new WxPayResultListener({ signal: page.signal, onPaid, onReturn: () => coins.load() })
  await coins.load()
  const seller = {
    coins,
    rechargeEntry: 'My' as const,
    listener,
    sellsOnHarmony: true,
    choose: async () => choose,
  }
  const tpl = coins.state.info?.tplList[2] ?? expect.fail()
  return { coins, onPaid, listener, buy: () => payTemplate(seller, tpl), close: () => page.abort() }
}

const failed = { WXPayApp: '微信支付失败', AlipayApp: '支付宝支付失败' }
const cancelled = { WXPayApp: '已取消微信支付', AlipayApp: '已取消支付宝支付' }

// offer, what the user chooses, what happens in the payment app → orders there, words, coins more
const table: [string, 'WXPayApp' | 'AlipayApp' | undefined, CashierAnswer, number, string[], number][] = [
  ['both', 'WXPayApp', 'paid', 1, [], 770],
  ['both', 'WXPayApp', 'twice', 1, [], 770],
  ['both', 'WXPayApp', 'silent', 1, [], 770],
  ['both', 'WXPayApp', 'cancelled', 1, [cancelled.WXPayApp], 0],
  ['both', 'WXPayApp', 'failed', 1, [failed.WXPayApp], 0],
  ['both', 'AlipayApp', 'paid', 1, [], 780],
  ['both', 'AlipayApp', 'twice', 1, [], 780],
  ['both', 'AlipayApp', 'silent', 1, ['支付结果确认中，请稍后查看'], 780],
  ['both', 'AlipayApp', 'cancelled', 1, [cancelled.AlipayApp], 0],
  ['both', 'AlipayApp', 'failed', 1, [failed.AlipayApp], 0],
  ['both', undefined, 'paid', 0, [], 0],
  ['wechat', undefined, 'paid', 1, [], 770],
  ['alipay', undefined, 'paid', 1, [], 780],
  ['none', undefined, 'paid', 0, [], 0],
]
test.each(table)('%s, %s, %s', async (payments, choice, answer, orders, words, more) => {
  await order({ payments })
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  cashier.answers.splice(0, Infinity, answer)
  cashier.seen.length = 0
  const { coins, buy, onPaid, close } = await openSeller(choice)
  const before = service.world.ledger.coinsOf(me())

  await buy()
  expect(coins.isPaying).toBe(false)
  await soon(() => expect(coins.state.info?.beans).toBe(before + more))
  expect(service.world.ledger.coinsOf(me())).toBe(before + more)
  expect(cashier.seen).toHaveLength(orders)
  expect(toast.mock.calls.map(([text]) => text)).toEqual(words)
  expect(onPaid).toHaveBeenCalledTimes(more && answer !== 'silent' ? 1 : 0)
  close()
  toast.mockRestore()
})
