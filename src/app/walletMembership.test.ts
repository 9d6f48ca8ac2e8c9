import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { memberships } from '../../service/features/vip/memberships'
import { giveCoupon } from '../../service/features/vip/plans'
import { purchases } from '../../service/features/wallet/Purchases'
import { enterApp, startWithService } from './testApp'
import { type CashierAnswer, playCashier } from './testCashier'

// These tests are about becoming a member, from the tap to what members have, and about the daily coins.

const { service, app } = await startWithService()

const person = () => service.world.person(app.session.userIdProvider.state ?? 0) ?? expect.fail()
const dialog = () => app.layers.shown().find(({ level, leaving }) => level === 'dialog' && !leaving)

const cashier = await playCashier(app, service)
beforeEach(async () => {
  await enterApp(app, '13800000002')
  memberships(service.world).end(person())
})

/** Makes a seller with a chosen plan. It ends with the test, even when the test hangs. */
async function openSeller(planName: string, way: 'WXPayApp' | 'AlipayApp' = 'AlipayApp', type = 'MyVisitor') {
  const { VipSeller } = await import('~/wallet/vip/VipSeller')
  const { moments } = await import('~/core/moments')
  const page = new AbortController()
  const key = { targetIndex: 'VipVisitor', type }
  const seller = new VipSeller({ key, isSheet: true, showsWays: true }, page.signal)
  moments.membershipChanged.add(() => seller.vip.load(), page)
  const older = seller.vip.state.info
  await seller.vip.load()
  await soon(() => expect(seller.vip.state.info).not.toBe(older))
  const plan = seller.vip.state.info?.tplList.find(({ tplName }) => tplName === planName) ?? expect.fail()
  seller.vip.choose(plan)
  seller.agreementAccepted.set(plan.cyclePay)
  seller.chosenWay.set(way)
  onTestFinished(() => {
    page.abort()
    for (const one of seller.payments.awaited) seller.payments.forget(one)
    seller.isPaying.set(false)
  })
  return seller
}

const REPORT = 'user/pay/notify/harmony'
const paid = ['开通成功']
const signed = ['已拉起支付宝签约，请完成后返回查看结果']
const cases: {
  plan: string
  way: 'WXPayApp' | 'AlipayApp'
  does: CashierAnswer
  reads: string[]
  days: number
}[] = [
  { plan: '1个月', way: 'WXPayApp', does: 'paid', reads: paid, days: 31 },
  { plan: '1个月', way: 'WXPayApp', does: 'twice', reads: paid, days: 31 },
  // Without an answer the new membership tells that the payment has succeeded.
  { plan: '1个月', way: 'WXPayApp', does: 'silent', reads: paid, days: 31 },
  { plan: '1个月', way: 'WXPayApp', does: 'gone', reads: [], days: 0 },
  { plan: '1个月', way: 'WXPayApp', does: 'cancelled', reads: ['已取消微信支付'], days: 0 },
  { plan: '3个月', way: 'AlipayApp', does: 'paid', reads: paid, days: 93 },
  { plan: '3个月', way: 'AlipayApp', does: 'silent', reads: paid, days: 93 },
  { plan: '3个月', way: 'AlipayApp', does: 'failed', reads: ['支付宝支付失败'], days: 0 },
  { plan: '连续包月', way: 'AlipayApp', does: 'paid', reads: [...signed, ...paid], days: 31 },
  { plan: '连续包月', way: 'AlipayApp', does: 'cancelled', reads: signed, days: 0 },
]
test.each(cases)('$plan by $way, $does: $reads', async ({ plan, way, does, reads, days }) => {
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  cashier.plan(does)
  const seller = await openSeller(plan, way)
  await Promise.all([seller.buy(), seller.buy()])
  await cashier.isLookedAfter()
  await soon(() => expect(seller.vip.state.info?.remainDays).toBe(days))
  await soon(() => expect(toast.mock.calls.map(([text]) => text)).toEqual(reads))
  expect([cashier.seen.length, seller.hasPaid, seller.isPaying.state]).toEqual([1, days > 0, false])
  expect(memberships(service.world).renewsItself(person())).toBe(plan === '连续包月' && days > 0)
})

// A cancelled contract for monthly payments gives no answer: days from before the order don't mean that it was paid.
test.each([
  ['3个月', '已取消支付宝支付', 'meanwhile'],
  ['连续包月', signed[0], 'before'],
])(
  'a user who cancels %s reads "%s" alone, though they have got days elsewhere',
  async (plan, word, when) => {
    const toast = vi.spyOn(app.toastQueue, 'enqueue')
    const seller = await openSeller(plan)
    const getDays = () => memberships(service.world).extend(person(), 7, false)
    if (when === 'before') getDays()
    cashier.plan('cancelled', when === 'before' ? undefined : getDays)
    await seller.buy()
    await cashier.isLookedAfter()
    expect([toast.mock.calls.map(([text]) => text), seller.hasPaid]).toEqual([[word], false])
  },
)

test.each([
  ['1个月', 'user/pay/recharge/order'],
  ['连续包月', 'user/pay/recharge/vip/cyclePay'],
])(
  'nobody is welcomed for %s that could not be ordered, when they get days elsewhere',
  async (plan, path) => {
    const toast = vi.spyOn(app.toastQueue, 'enqueue')
    const seller = await openSeller(plan)
    service.faults.next(path, { code: 503 })
    await seller.buy()
    memberships(service.world).extend(person(), 7, false)
    await seller.vip.load()
    await soon(() => expect(seller.vip.state.info?.remainDays).toBe(7))
    const words = toast.mock.calls.map(([text]) => text)
    expect([words, seller.hasPaid]).toEqual([['创建订单失败，请稍后重试'], false])
  },
)

test('WeChat never gets an order that renews itself: the user is led to Alipay, and a lost answer can be tried again', async () => {
  const seller = await openSeller('连续包月', 'WXPayApp')
  cashier.plan('paid')
  const buying = seller.buy()
  await soon(() => expect(dialog()).toBeTruthy())
  app.layers.close(dialog()?.id ?? 0)
  await buying
  expect([cashier.seen, person().vip]).toEqual([[], false])

  seller.chosenWay.set('AlipayApp')
  service.faults.next('user/pay/recharge/vip/cyclePay', { broken: 'lost' })
  await seller.buy()
  expect([cashier.seen, seller.isPaying.state]).toEqual([[], false])
  await seller.buy()
  await soon(() => expect(seller.hasPaid).toBe(true))
  expect(memberships(service.world).remainingDays(person())).toBe(31)
})

test('a user who has signed to pay each month, and taps again before the view knows it, signs nothing twice', async () => {
  const seller = await openSeller('连续包月')
  const isSigned = () => seller.vip.state.info?.hasCyclePay
  await soon(() => expect(isSigned()).toBe(false))
  memberships(service.world).extend(person(), 31, true)
  cashier.plan('paid')
  // Neither what the user owns nor whether they have signed can be asked now.
  for (let time = 0; time < 2; time++) service.faults.next('user/pay/recharge/vip/v2', { code: 503 })
  await seller.buy()
  expect([cashier.seen, isSigned()]).toEqual([[], false])
  await seller.buy()
  await soon(() => expect(isSigned()).toBe(true))
  expect([cashier.seen, seller.isPaying.state]).toEqual([[], false])
})

test.each(['android', 'ohos'] as const)(
  '%s: nobody signs to pay each month twice, in whichever view, while the service has not heard of the first time',
  async (name) => {
    const shop = purchases(service.world)
    shop.hearsAfter = 1_000_000
    app.phone.name = name
    onTestFinished(() => {
      shop.hearsAfter = 0
      app.phone.name = 'android'
    })
    const first = await openSeller('连续包月')
    const next = await openSeller('连续包月', 'AlipayApp', 'ChatTips')
    const toast = vi.spyOn(app.toastQueue, 'enqueue')
    cashier.plan('paid')
    // HarmonyOS's shop lets the service know by this app.
    if (name === 'ohos') for (let time = 0; time < 2; time++) service.faults.next(REPORT, { code: 503 })
    await first.buy()
    await next.buy()
    expect(cashier.seen).toHaveLength(1)
    expect(toast.mock.lastCall?.[0]).toMatch(/^支付(结果确认中，请稍后查看|已完成，稍后自动到账)/)
    // Other plans may be bought at any time.
    next.vip.choose(next.vip.state.info?.tplList.find(({ cyclePay }) => !cyclePay) ?? expect.fail())
    await next.buy()
    expect(cashier.seen).toHaveLength(2)
  },
)

test('a user who becomes a member pays less in the open chat, and their own page knows it', async () => {
  const { chatDetail } = await import('~/chat/state/chatDetail')
  const { mineInfoProvider } = await import('~/profile/mine/MineInfoNotifier')
  const friend =
    [...service.world.people.values()].find(
      ({ sex, kind, level }) => sex === 'Female' && kind === 'human' && level > 20,
    ) ?? expect.fail()
  const chat = chatDetail(String(friend.id))
  const stop = chat.subscribe(() => {})
  await soon(() => expect(chat.state.detail?.msgFee).toBe(5))

  const seller = await openSeller('1个月')
  await seller.buy()
  await soon(() => expect(chat.state.detail?.msgFee).toBe(3))
  await mineInfoProvider().refresh()
  expect(mineInfoProvider().state.data?.vipInfo).toMatchObject({
    opened: true,
    detail: '会员生效中，还剩31天',
  })
  stop()
})

test('today is signed once, whoever asks how often, and the sign-in dialog and the mine page agree', async () => {
  const { DailySignIn } = await import('~/wallet/signIn/DailySignIn')
  const { mineInfoProvider } = await import('~/profile/mine/MineInfoNotifier')
  const { moments } = await import('~/core/moments')
  const open = new AbortController()
  const [here, elsewhere] = [new DailySignIn(open.signal), new DailySignIn(open.signal)]
  await Promise.all([here.load(), elsewhere.load()])
  const heard = vi.fn(() => mineInfoProvider().refresh())
  const stop = moments.signedIn.add(heard)
  const before = service.world.ledger.linesOf(person().id).length

  const rewards = await Promise.all([here.signIn(), here.signIn(), elsewhere.signIn()])
  expect(rewards.map((reward) => reward?.item?.count)).toEqual(['20', undefined, '20'])
  const lines = service.world.ledger.linesOf(person().id).slice(before)
  expect(lines).toMatchObject([{ title: '签到奖励', coins: 20 }])
  expect(here.state.info?.nowDaySigned).toBe(true)
  await soon(() => expect(mineInfoProvider().state.data?.signInInfo?.nowDaySigned).toBe(true))
  stop()
  open.abort()
})

test('a user who has signed in without hearing the answer has the reward all the same', async () => {
  // Somebody who has not signed in today.
  const { logoutLocally } = await import('~/account/session/logout')
  await logoutLocally()
  onTestFinished(() => logoutLocally())
  await enterApp(app, '13800000003')
  const { DailySignIn } = await import('~/wallet/signIn/DailySignIn')
  const signIn = new DailySignIn(new AbortController().signal)
  await signIn.load()
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  service.faults.next('user/welfare/signin/sign', { broken: 'lost' })
  expect((await signIn.signIn())?.item?.count).toBe('20')
  expect(toast).not.toHaveBeenCalled()
  toast.mockRestore()
})

test('the price of a membership that renews itself, and that of a coupon, cannot be had twice', async () => {
  const { payApi } = await import('~/wallet/pay/payApi')
  const { CreatePayForm } = await import('~/wallet/pay/PayOrder')
  const order = (tplId: number) =>
    payApi.createRechargeOrder(
      CreatePayForm.make({ payType: 'AlipayApp', tplId, rechargeEntry: 'VipCenter' }),
    )
  await expect(order(101)).rejects.toThrow('签约')

  giveCoupon({ world: service.world, me: person() }, 60)
  const numbers = [await order(103), await order(103)].map(
    ({ content }) => new URLSearchParams(String(content)).get('out_trade_no') ?? '',
  )
  const pay = async (orderNo: string) => {
    const body = JSON.stringify({ orderNo })
    const headers = { 'content-type': 'application/json' }
    const response = await fetch(`${service.url}api/cashier/pay`, { method: 'POST', headers, body })
    return ((await response.json()) as { code: number }).code
  }
  // The first purchase may be reported again.
  expect([await pay(numbers[0] ?? ''), await pay(numbers[0] ?? '')]).toEqual([200, 200])
  expect(await pay(numbers[1] ?? '')).not.toBe(200)
  expect(memberships(service.world).remainingDays(person())).toBe(93)
})

test('an offer to double coins comes as a popup, and pays once', async () => {
  const { id, phone: to } = person()
  const before = service.world.ledger.coinsOf(id)
  await fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify({ doubling: 100, to }) })
  await soon(() => expect(dialog()).toBeTruthy())
  app.layers.close(dialog()?.id ?? 0)
  const { startDoubling } = await import('~/wallet/doubling/startDoubling')
  const { moments } = await import('~/core/moments')
  const heard = vi.fn()
  onTestFinished(moments.coinsBought.add(heard))
  service.faults.next('act/goldexpend/start', { broken: 'lost' })
  await startDoubling()
  expect([service.world.ledger.coinsOf(id), heard.mock.calls.length]).toEqual([before + 100, 1])
})
