import { expect, onTestFinished, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import type { Fault } from '../../service/Faults'
import { rewards } from '../../service/features/welfare/rewards'
import { enterApp, startWithService } from './testApp'
import { type CashierAnswer, playCashier } from './testCashier'

// These tests buy coins, from the tap to the service's ledger.

const PHONE = '13800000002'
const { service, app } = await startWithService(PHONE)

const me = () => app.session.userIdProvider.state ?? 0
const order = (body: object) => fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify(body) })

// The reward for a first purchase has come before, and the user has read of it.
await enterApp(app, PHONE)
const told = vi.spyOn(app.toastQueue, 'enqueue')
const buyer = service.world.personByPhone(PHONE)?.id ?? 0
service.world.ledger.add(buyer, '充值', { coins: 60, isBought: true })
rewards(service.world).pay(buyer)
await soon(() => expect(told).toHaveBeenCalled())

const cashier = await playCashier(app, service)

/** Makes a seller of coins, like that of the recharge page. It ends with the test, even when the test hangs. */
async function openSeller(choose?: 'WXPayApp' | 'AlipayApp') {
  const { CoinSeller } = await import('~/wallet/recharge/CoinSeller')
  const page = new AbortController()
  const shop = { rechargeEntry: 'My' as const, paidText: '充值成功', choose: async () => choose }
  const seller = new CoinSeller({ ...shop, query: { kind: 'normal' } }, page.signal)
  const older = seller.coins.state.info
  await seller.coins.load()
  // A look for the goods of the test before may have taken the place of this load.
  await soon(() => expect(seller.coins.state.info).not.toBe(older))
  const tpl = seller.coins.state.info?.tplList[2] ?? expect.fail()
  onTestFinished(() => {
    page.abort()
    for (const one of seller.payments.awaited) seller.payments.forget(one)
    seller.isPaying.set(false)
    app.pageStack.go('/')
    app.phone.name = 'android'
  })
  return { seller, buy: () => seller.buy(tpl) }
}

const paid = ['充值成功']
const unclear = ['支付结果确认中，请稍后查看']
const failed = { WXPayApp: ['微信支付失败'], AlipayApp: ['支付宝支付失败'] }
const cancelled = { WXPayApp: ['已取消微信支付'], AlipayApp: ['已取消支付宝支付'] }

interface Case {
  offer: string
  chooses?: 'WXPayApp' | 'AlipayApp'
  does: CashierAnswer
  /** The number of orders that the user sees in a payment app. */
  orders?: number
  reads: string[]
  gets: number
}
// Without an answer the user's coins tell that the payment has succeeded.
const cases: Case[] = [
  { offer: 'both', chooses: 'WXPayApp', does: 'paid', reads: paid, gets: 770 },
  { offer: 'both', chooses: 'WXPayApp', does: 'twice', reads: paid, gets: 770 },
  { offer: 'both', chooses: 'WXPayApp', does: 'silent', reads: paid, gets: 770 },
  { offer: 'both', chooses: 'WXPayApp', does: 'gone', reads: [], gets: 0 },
  { offer: 'both', chooses: 'WXPayApp', does: 'cancelled', reads: cancelled.WXPayApp, gets: 0 },
  { offer: 'both', chooses: 'WXPayApp', does: 'failed', reads: failed.WXPayApp, gets: 0 },
  { offer: 'both', chooses: 'AlipayApp', does: 'paid', reads: paid, gets: 780 },
  { offer: 'both', chooses: 'AlipayApp', does: 'twice', reads: paid, gets: 780 },
  { offer: 'both', chooses: 'AlipayApp', does: 'silent', reads: paid, gets: 780 },
  { offer: 'both', chooses: 'AlipayApp', does: 'cancelled', reads: cancelled.AlipayApp, gets: 0 },
  { offer: 'both', chooses: 'AlipayApp', does: 'failed', reads: failed.AlipayApp, gets: 0 },
  { offer: 'both', does: 'paid', orders: 0, reads: [], gets: 0 },
  { offer: 'wechat', does: 'paid', reads: paid, gets: 770 },
  { offer: 'alipay', does: 'paid', reads: paid, gets: 780 },
  { offer: 'none', does: 'paid', orders: 0, reads: [], gets: 0 },
  // In these cases a web page takes the money, and no payment app opens. It has thanked the user itself.
  { offer: 'gateway', does: 'paid', orders: 0, reads: [], gets: 780 },
  { offer: 'gateway', does: 'cancelled', orders: 0, reads: unclear, gets: 0 },
  { offer: 'page', does: 'paid', orders: 0, reads: [], gets: 770 },
  { offer: 'page', does: 'silent', orders: 0, reads: [...unclear, ...paid], gets: 770 },
]
test.each(cases)('$offer $chooses, $does: $reads $gets', async (one) => {
  await order({ payments: one.offer })
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  cashier.plan(one.does)
  const { seller, buy } = await openSeller(one.chooses)
  const before = service.world.ledger.coinsOf(me())

  const bought = buy()
  if (['gateway', 'page'].includes(one.offer)) await payOnPage(one.does)
  await bought
  await cashier.isLookedAfter()
  await soon(() => expect(seller.coins.state.info?.beans).toBe(before + one.gets))
  expect(toast.mock.calls.map(([text]) => text)).toEqual(one.reads)
  expect(service.world.ledger.coinsOf(me())).toBe(before + one.gets)
  expect([cashier.seen.length, seller.hasPaid, seller.isPaying.state]).toEqual([
    one.orders ?? 1,
    one.gets > 0,
    false,
  ])
})

test('a user who has paid on a bad line is told so once the line is back, though no answer has come', async () => {
  await order({ payments: 'wechat' })
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const path = 'user/pay/recharge/info'
  // The app looks again and again, on a busy machine also before this test does.
  const breakLine = () => Array.from({ length: 9 }, () => service.faults.next(path, { broken: 'status' }))
  cashier.plan('silent', breakLine)
  const { seller, buy } = await openSeller()
  await buy()
  await cashier.isLookedAfter()
  expect([toast.mock.calls, seller.hasPaid]).toEqual([[], false])
  while (service.faults.take(path));
  await seller.coins.load()
  await soon(() => expect([toast.mock.calls.map(([text]) => text), seller.hasPaid]).toEqual([paid, true]))
})

test.each(['WXPayApp', 'AlipayApp'] as const)(
  'a user who has cancelled by %s is not told that they have paid, though they have got coins elsewhere',
  async (way) => {
    await order({ payments: 'both' })
    const toast = vi.spyOn(app.toastQueue, 'enqueue')
    cashier.plan('cancelled', () => service.world.ledger.add(me(), '退款', { coins: 60, isBought: true }))
    const { seller, buy } = await openSeller(way)
    const before = service.world.ledger.coinsOf(me())
    await buy()
    await cashier.isLookedAfter()
    await soon(() => expect(seller.coins.state.info?.beans).toBe(before + 60))
    expect([toast.mock.calls.map(([text]) => text), seller.hasPaid]).toEqual([cancelled[way], false])
  },
)

test('a user who has paid by WeChat is thanked, though it tells meanwhile that an earlier payment was cancelled', async () => {
  await order({ payments: 'wechat' })
  const { weChatService } = await import('~/core/sdk/WeChatService')
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  cashier.plan('paid', () => weChatService.publish({ type: 5, errCode: -2 }))
  const { seller, buy } = await openSeller()
  await buy()
  await soon(() => expect(seller.hasPaid).toBe(true))
  expect(toast.mock.calls.map(([text]) => text)).toEqual([...cancelled.WXPayApp, ...paid])
})

test('a user whose coins have come reads no late "cancelled" of WeChat', async () => {
  await order({ payments: 'wechat' })
  const { weChatService } = await import('~/core/sdk/WeChatService')
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  cashier.plan('silent')
  const { seller, buy } = await openSeller()
  await buy()
  await soon(() => expect(seller.hasPaid).toBe(true))
  weChatService.publish({ type: 5, errCode: -2 })
  expect(toast.mock.calls.map(([text]) => text)).toEqual(paid)
})

test('nobody is thanked for coins that they got elsewhere before there was anything to pay', async () => {
  await order({ payments: 'wechat' })
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const { seller, buy } = await openSeller()
  const getCoins = () => {
    service.world.ledger.add(me(), '退款', { coins: 60, isBought: true })
    return seller.coins.load()
  }
  service.faults.next('user/pay/recharge/order', { code: 503 })
  await buy()
  await getCoins()
  const words = ['创建订单失败，请稍后重试']
  expect([toast.mock.calls.map(([text]) => text), seller.hasPaid]).toEqual([words, false])

  // The user comes back without paying, and no answer comes.
  cashier.plan('gone')
  const create = seller.coins.createOrder.bind(seller.coins)
  vi.spyOn(seller.coins, 'createOrder').mockImplementation(async (...wanted) => {
    await getCoins()
    return create(...wanted)
  })
  await buy()
  await cashier.isLookedAfter()
  expect([toast.mock.calls.map(([text]) => text), seller.hasPaid]).toEqual([words, false])
})

/** Pays on the cashier's web page, which closes with true when it has reported a payment. */
async function payOnPage(answer: CashierAnswer) {
  const page = await soon(() => {
    const { top } = app.pageStack
    expect(top?.path).toBe('/webview')
    return top ?? expect.fail()
  })
  const url = new URLSearchParams(page.query).get('url') ?? ''
  if (answer !== 'cancelled') await cashier.pay(new URL(url).searchParams.get('order') ?? '')
  app.pageStack.close(page.key, answer === 'paid' ? true : undefined)
}

const REPORT = 'user/pay/notify/harmony'
const SHOP_PENDING = '支付已完成，稍后自动到账，请勿重复支付'
test.each<{
  does: CashierAnswer
  /** The shop's answer in spite of what the user does there. */
  error?: string
  lost: number
  fault?: Fault
  reads: string[]
  gets: number
}>([
  { does: 'paid', lost: 0, reads: paid, gets: 770 },
  { does: 'cancelled', lost: 0, reads: ['已取消支付'], gets: 0 },
  { does: 'failed', lost: 0, reads: ['支付失败'], gets: 0 },
  {
    does: 'paid',
    error: 'system_error',
    lost: 0,
    reads: ['检测到未完成订单，已为你补发，请稍后查看'],
    gets: 770,
  },
  // The service has not heard of the purchase: the app reports it again, at once or later.
  { does: 'paid', lost: 1, reads: paid, gets: 770 },
  { does: 'paid', lost: 2, reads: [SHOP_PENDING], gets: 770 },
  // The service has credited the purchase, but its answer is lost.
  { does: 'paid', lost: 1, fault: { broken: 'status' }, reads: paid, gets: 770 },
])('HarmonyOS, $does, $lost reports lost: $reads', async ({ does, error, lost, fault, reads, gets }) => {
  const { harmonyIap } = await import('~/wallet/pay/HarmonyIap')
  const { ChannelError } = await import('~/platform/Platform')
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  app.phone.name = 'ohos'
  cashier.plan(does)
  const { channels } = app.phone
  const invoke = channels.invoke.bind(channels)
  vi.spyOn(channels, 'invoke').mockImplementation(async (channel, method, args) => {
    const answer = await invoke(channel, method, args)
    if (error && method === 'createPurchase') throw new ChannelError(error, '')
    return answer
  })
  const { seller, buy } = await openSeller()
  const before = service.world.ledger.coinsOf(me())
  for (let time = 0; time < lost; time++) service.faults.next(REPORT, fault ?? { code: 503 })

  await buy()
  const words = toast.mock.calls.map(([text]) => text)
  expect([words, seller.hasPaid]).toEqual([reads, reads === paid])
  const isLate = reads[0] === SHOP_PENDING
  expect(service.world.ledger.coinsOf(me())).toBe(before + (isLate ? 0 : gets))
  // The next start brings purchases that the shop still has, and doesn't repeat finished ones.
  await harmonyIap.compensateAll()
  await seller.coins.load()
  await soon(() => expect(seller.coins.state.info?.beans).toBe(before + gets))
})

test('HarmonyOS: once the network is back the user gets what the service has not heard of yet', async () => {
  const { moments } = await import('~/core/moments')
  const { logout } = await import('~/account/session/logout')
  await logout()
  app.phone.name = 'ohos'
  await enterApp(app, PHONE)
  cashier.plan('paid')
  const { buy } = await openSeller()
  const before = service.world.ledger.coinsOf(me())
  for (let time = 0; time < 2; time++) service.faults.next(REPORT, { code: 503 })
  await buy()
  await moments.networkBack.run()
  expect(service.world.ledger.coinsOf(me())).toBe(before + 770)
})

const OWNED = '该商品已购买过，若权益未到账请联系客服'
test.each([
  ['has a line again', []],
  ['buys the same', [OWNED]],
])(
  'HarmonyOS: what a user has bought is given to them when another user %s on the same phone',
  async (does, reads) => {
    const { moments } = await import('~/core/moments')
    const { logout } = await import('~/account/session/logout')
    app.phone.name = 'ohos'
    onTestFinished(async () => {
      app.phone.name = 'android'
      await logout()
    })
    cashier.plan('paid')
    const { buy } = await openSeller()
    const [buyer, before] = [me(), service.world.ledger.coinsOf(me())]
    for (let time = 0; time < 2; time++) service.faults.next(REPORT, { code: 503 })
    await buy()
    await logout()
    await enterApp(app, '13800000003')
    const toast = vi.spyOn(app.toastQueue, 'enqueue')
    if (does === 'has a line again') await moments.networkBack.run()
    else await (await openSeller()).buy()
    const words = toast.mock.calls.map(([text]) => text)
    expect([service.world.ledger.coinsOf(buyer), words]).toEqual([before + 770, reads])
  },
)

test.each([
  ['an error', '7', '微信支付失败'],
  ['nothing', 'timeout', '支付结果确认中，请稍后查看'],
])('WeChat opens and the phone answers %s: a user who has paid gets the coins', async (_, code, words) => {
  await order({ payments: 'wechat' })
  const { ChannelError } = await import('~/platform/Platform')
  const { weChatService } = await import('~/core/sdk/WeChatService')
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const { channels } = app.phone
  const invoke = channels.invoke.bind(channels)
  vi.spyOn(channels, 'invoke').mockImplementation(async (channel, method, args) => {
    if (method !== 'pay') return invoke(channel, method, args)
    await cashier.pay((args as { prepayId: string }).prepayId)
    throw new ChannelError(code, 'java.lang.IllegalStateException')
  })
  const { buy } = await openSeller()
  const before = service.world.ledger.coinsOf(me())
  await buy()
  weChatService.publish({ type: 5, errCode: 0 })
  await soon(() => expect(toast.mock.calls.map(([text]) => text)).toEqual([words, '充值成功']))
  expect(service.world.ledger.coinsOf(me()) - before).toBe(770)
})

test('an invoice that the service has taken is no failure when its answer is lost', async () => {
  const { applyForInvoice, invoiceApi } = await import('~/wallet/invoice/invoiceApi')
  const { emptyFields, invoiceForm } = await import('~/wallet/invoice/invoiceForm')
  const form = invoiceForm('PERSON', { ...emptyFields, name: '林晚', eMail: 'a@b.cn' })
  const CREATE = 'user/invoiceApply/create'
  expect((await invoiceApi.getInvoiceApplyInfo({})).money).toBeGreaterThan(0)
  service.faults.next(CREATE, { code: 503 })
  await expect(applyForInvoice(form)).rejects.toThrow()
  service.faults.next(CREATE, { broken: 'lost' })
  await applyForInvoice(form)
  await expect(applyForInvoice(form)).rejects.toThrow('当前暂无可开票金额')
})

test('a user who has paid is told so at once, however long the coins take to load', async () => {
  await order({ payments: 'alipay' })
  cashier.plan('paid')
  const { seller, buy } = await openSeller()
  vi.spyOn(seller.coins, 'load').mockReturnValue(new Promise(() => {}))
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  void buy()
  await soon(() => expect(toast.mock.calls.map(([text]) => text)).toEqual(paid))
})

// The last test, since the app goes on to ask what has become of these payments.
test('whoever leaves the web page of a payment open, for a chat, can buy coins there too', async () => {
  await order({ payments: 'gateway' })
  for (const pages of [1, 2]) {
    const { buy } = await openSeller()
    void buy()
    const opened = () => app.pageStack.pages.filter(({ path }) => path === '/webview')
    await soon(() => expect(opened()).toHaveLength(pages))
  }
})
