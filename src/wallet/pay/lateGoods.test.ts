import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { weChatService } from '~/core/sdk/WeChatService'
import { userScope } from '~/core/userScope'
import { openWebView } from '~/media/public'
import { never } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { showToast } from '~/ui/feedback/toast'
import { CoinSeller } from '../recharge/CoinSeller'
import type { RechargeQuery } from '../recharge/RechargeNotifier'
import { RechargeRespDto, RechargeTpl } from '../recharge/RechargeRespDto'
import { start } from '../start'
import { dispatchCyclePay } from '../vip/dispatchCyclePay'
import { CyclePayResult } from '../vip/VipCenterInfo'
import { dispatchPay } from './dispatchPay'
import { contractId, keptPayments } from './keptPayments'
import { WxOrderInfo } from './PayOrder'

// In these tests the service hears of payments later than the app.

const PAID = '充值成功'
const UNKNOWN = '支付结果确认中，请稍后查看'

const service = vi.hoisted(() => ({
  ...{ coins: 0, looks: 0, takesMs: 0, isDown: false },
  ...{ given: 0, tellsKinds: true },
}))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path }: { path: string }) => {
    if (path === 'user/pay/recharge/order') return { content: 'an order' }
    service.looks++
    if (service.isDown) throw new Error('offline')
    const { coins, given, takesMs } = service
    if (takesMs > 0) await new Promise((end) => setTimeout(end, takesMs))
    return RechargeRespDto.write(
      RechargeRespDto.make({
        payTypes: 'AlipayApp',
        beans: coins + given,
        platformBeans: given,
        rechargeBeans: service.tellsKinds ? coins : 0,
      }),
    )
  },
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
vi.mock('~/media/public', () => ({ openWebView: vi.fn() }))

let phone: FakePlatform
beforeEach(async () => {
  phone = installFakePlatform({ boxes: { user_data: { user_id: 7 } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  Object.assign(service, { coins: 0, takesMs: 0, isDown: false, given: 0, tellsKinds: true })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(() => {
  userScope.end()
  vi.useRealTimers()
  vi.clearAllMocks()
})
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds)
const words = () => vi.mocked(showToast).mock.calls.map(([text]) => text)

async function openView(query: RechargeQuery = { kind: 'normal' }) {
  const view = new AbortController()
  onTestFinished(() => view.abort())
  const shop = { rechargeEntry: 'My', paidText: PAID, choose: async () => undefined } as const
  const seller = new CoinSeller({ ...shop, query }, view.signal)
  seller.payments.greet(seller)
  await seller.coins.load()
  const buy = (answer: object | (() => unknown)) => {
    phone.channels.answer('alipay_sdk', 'pay', answer)
    return seller.buy(RechargeTpl.make({ tplId: 1 }))
  }
  return { buy, seller, close: () => view.abort(), shown: () => seller.coins.state.info?.beans }
}

/** Loads the page anew; `turn` is taken by another window that is still open. */
async function startAnew(turn?: string) {
  userScope.end()
  if (turn) phone.turns.taken.add(turn)
  start({ signal: userScope.signal })
  await vi.dynamicImportSettled()
}

const paid = { resultStatus: '9000' }
const answers = {
  paid,
  unknown: { resultStatus: '8000' },
  cancelled: { resultStatus: '6001' },
  refused: { resultStatus: '4000' },
}
test.each([
  ['paid', 'waits', 7],
  ['paid', 'closes the view', 7],
  ['paid', 'logs out', 1],
  ['unknown', 'waits', 7],
  ['unknown', 'closes the view', 7],
  ['cancelled', 'waits', 0],
  ['refused', 'waits', 0],
] as const)(
  '%s, and the user %s: goods that never come are looked for %i times',
  async (answer, does, looks) => {
    const view = await openView()
    // Before each order the app looks what the user owns.
    service.looks = -1
    await view.buy(answers[answer])
    if (does === 'closes the view') view.close()
    if (does === 'logs out') userScope.end()
    await pass(1000)
    expect(service.looks).toBe(looks)
  },
)

test('the goods of two payments are shown as they come, and end the looks', async () => {
  const { buy, shown } = await openView()
  await buy(paid)
  await pass(2)
  await buy(paid)
  service.coins = 60
  await pass(4)
  expect(shown()).toBe(60)
  service.coins = 120
  await pass(8)
  expect([shown(), words()]).toEqual([120, [PAID, PAID]])
  service.looks = 0
  await pass(1000)
  expect(service.looks).toBe(0)
})

test('the goods of two payments that have come at once leave none to wait for: the next payment counts by its own', async () => {
  const { buy, shown } = await openView()
  await buy(paid)
  await buy(paid)
  service.coins = 120
  await pass(100)
  await buy(answers.unknown)
  service.coins = 180
  await pass(4)
  expect([shown(), words().slice(2)]).toEqual([180, [UNKNOWN, PAID]])
})

test('the next view shows what was bought in a closed one, and does not take it for its own payment', async () => {
  const first = await openView()
  await first.buy(paid)
  first.close()
  const next = await openView()
  void next.buy(never)
  await pass(0)
  service.coins = 60
  await pass(4)
  expect([next.shown(), words()]).toEqual([60, [PAID, '支付已完成，稍后自动到账，请勿重复支付']])
})

test.each([
  ['no answer came', 'the view was closed', never, []],
  ['no answer came', 'the page was loaded anew', never, [PAID]],
  ['the user was thanked', 'the page was loaded anew', paid, [PAID]],
])('coins reach all views though %s and %s meanwhile', async (_, what, answer, reads) => {
  const view = await openView()
  void view.buy(answer)
  await pass(0)
  setAppForeground(false)
  view.close()
  if (what.startsWith('the page')) await startAnew()
  setAppForeground(true)
  await pass(1)
  const arrival = vi.fn()
  moments.coinsBought.add(arrival, { signal: userScope.signal })
  service.coins = 60
  await pass(4)
  expect([arrival.mock.calls.length, words()]).toEqual([1, reads])
})

test('a payment is followed by the window that has begun it, and by another one only once that has gone', async () => {
  const view = await openView()
  void view.buy(never)
  await pass(0)
  const turn = `payments ${keptPayments.mine()[0]?.id}`
  await startAnew(turn)
  service.coins = 60
  await pass(100)
  expect([words(), keptPayments.mine()]).toEqual([[], [expect.anything()]])
  phone.turns.free(turn)
  await pass(4)
  expect([words(), keptPayments.mine()]).toEqual([[PAID], []])
})

test('what was paid for in a closed window does not wait until an open one has done with its own', async () => {
  const [first, second] = [await openView(), await openView({ kind: 'recom', beans: 0 })]
  void first.buy(never)
  void second.buy(never)
  await pass(0)
  await startAnew(`payments ${keptPayments.mine()[0]?.id}`)
  service.coins = 60
  await pass(4)
  expect([words(), keptPayments.mine()]).toEqual([[PAID], [expect.anything()]])
})

test.each([
  [4, 'closed', 'is still'],
  [6, 'closed', 'is no longer'],
  // The clock ran ahead when it was signed.
  [-60, 'closed', 'is no longer'],
  [6, 'open', 'is still'],
])('a contract from %i minutes ago, whose window is %s now, %s on its way', async (minutes, window, is) => {
  const id = contractId()
  const at = Date.now() - minutes * 60_000
  await keptPayments.keep({ id, at, goods: 'membership', owned: 0, isPaid: false })
  if (window === 'closed') phone.turns.free(`payments ${id}`)
  expect(await keptPayments.isUnderWay(id)).toBe(is === 'is still')
})

test('a payment is remembered for five minutes, however often the page is loaded anew', async () => {
  const { buy } = await openView()
  void buy(never)
  await pass(0)
  const begun = Date.now()
  const now = vi.spyOn(Date, 'now')
  onTestFinished(() => now.mockRestore())
  for (const minutes of [4, 6]) {
    now.mockReturnValue(begun + minutes * 60_000)
    await startAnew()
    await pass(1)
    await openView()
  }
  expect([words(), keptPayments.mine()]).toEqual([[UNKNOWN], []])
})

test('coins of an unclear payment are shown and thanked for, though the user has tried again and given up', async () => {
  const { buy, shown } = await openView()
  await buy(answers.unknown)
  await buy(answers.cancelled)
  service.coins = 60
  await pass(4)
  expect([shown(), words()]).toEqual([60, [UNKNOWN, '已取消支付宝支付', PAID]])
})

test('a sheet thanks for a payment without an answer, also when the page below has seen the coins first', async () => {
  const page = await openView()
  const sheet = await openView({ kind: 'recom', beans: 0 })
  await sheet.buy(answers.unknown)
  service.coins = 60
  await page.seller.coins.load()
  expect([sheet.seller.hasPaid, words()]).toEqual([true, [UNKNOWN, PAID]])
})

test('a page thanks for its payment, also when a sheet over it was closed meanwhile', async () => {
  const page = await openView()
  const openAndClose = async () => (await openView({ kind: 'recom', beans: 0 })).close()
  await openAndClose()
  await page.buy(paid)
  expect([page.seller.hasPaid, words()]).toEqual([true, [PAID]])
  service.coins = 60
  await pass(4)
  void page.buy(never)
  await pass(0)
  await openAndClose()
  service.coins = 120
  await pass(4)
  expect(words()).toEqual([PAID, UNKNOWN, PAID])
})

test.each([
  { given: 0, tellsKinds: true },
  { given: 0, tellsKinds: false },
  { given: 300, tellsKinds: true },
])(
  'coins that were bought on another device reach all views as soon as one has seen them, whatever the service tells of their kinds: %j',
  async (kinds) => {
    Object.assign(service, kinds)
    const { seller } = await openView()
    const arrival = vi.fn()
    moments.coinsBought.add(arrival, { signal: userScope.signal })
    service.coins = 60
    await seller.coins.load()
    expect(arrival).toHaveBeenCalledOnce()
  },
)

test('of two payments the coins of one have come, and nobody knows of which: both are thanked for once, and what may still come is told', async () => {
  const { buy, seller, shown } = await openView()
  await buy(answers.unknown)
  let answer = (_: object) => {}
  const paying = buy(() => new Promise((resolve) => (answer = resolve)))
  await pass(0)
  service.coins = 60
  await seller.coins.load()
  answer(paid)
  await paying
  await openView({ kind: 'recom', beans: 50 })
  expect(words()).toEqual([UNKNOWN, PAID, UNKNOWN])
  service.coins = 120
  await pass(4)
  expect([shown(), words().slice(3)]).toEqual([120, [PAID]])
})

test.each([0, 1500])(
  'coins that the user has got elsewhere since the view opened are no sign of a payment that has just begun, though the service takes %i ms',
  async (ms) => {
    const { buy } = await openView()
    Object.assign(service, { coins: 60, takesMs: ms })
    void buy(never)
    await pass(4)
    expect(words()).toEqual([])
  },
)

test('who gets no answer from the service for two minutes after a payment hears of it then', async () => {
  const { buy } = await openView()
  await buy(answers.unknown)
  service.isDown = true
  await pass(120)
  Object.assign(service, { isDown: false, coins: 60 })
  await pass(32)
  expect(words()).toEqual([UNKNOWN, PAID])
})

test('an older answer that comes late is no sign of another payment', async () => {
  const { buy, seller } = await openView()
  await buy(paid)
  service.coins = 60
  await seller.coins.load()
  void buy(never)
  await pass(0)
  service.coins = 0
  await openView({ kind: 'recom', beans: 50 })
  service.coins = 60
  await pass(4)
  expect(words()).toEqual([PAID, UNKNOWN])
})

test('a payment that begins during the last look for an earlier one is thanked for', async () => {
  const { buy, seller } = await openView()
  await buy(answers.unknown)
  await pass(62)
  service.takesMs = 800
  await pass(1.4)
  seller.payments.begin(seller)
  await pass(0.5)
  service.coins = 60
  await pass(10)
  expect(words()).toEqual([UNKNOWN, PAID])
})

test('nobody reads for more than a minute that a payment may come, though they have never left the app for it', async () => {
  const { buy, close } = await openView()
  void buy(never)
  await pass(0)
  close()
  await pass(60)
  await openView()
  await pass(10)
  await openView()
  expect(words()).toEqual([UNKNOWN])
})

const order = { aliOrder: '', contentString: '', gatewayUrl: null, wxOrderInfo: WxOrderInfo.make() }

/** Sends the user to a web page where they pay. Gives what closes it. */
async function payOnPage({ seller }: Awaited<ReturnType<typeof openView>>) {
  let end = () => {}
  vi.mocked(openWebView).mockReturnValue(new Promise<undefined>((closed) => (end = () => closed(undefined))))
  const gatewayUrl = 'https://pay.example.com'
  await dispatchPay(seller, { ...order, payType: 'LianAPPAlipay', gatewayUrl }, '')
  return async () => {
    end()
    await pass(0)
  }
}

test('coins that come while the user is paying on a web page are no sign that they have paid, until it has closed', async () => {
  const close = await payOnPage(await openView())
  service.coins = 60
  await pass(4)
  expect(words()).toEqual([])
  await close()
  expect(words()).toEqual([UNKNOWN, PAID])
})

test('who leaves such a page open, gets coins and buys more elsewhere hears of those, and of them alone', async () => {
  const { buy, seller } = await openView()
  seller.payments.begin(seller).isOnPage = true
  service.coins = 60
  await pass(4)
  await buy(answers.unknown)
  await pass(2)
  expect(words()).toEqual([UNKNOWN])
  service.coins = 120
  await pass(8)
  expect(words()).toEqual([UNKNOWN, PAID])
})

test.each(['has closed', 'has taken the app along'])(
  'who needs some minutes on the web page where they pay is not forgotten when it %s',
  async (what) => {
    const close = await payOnPage(await openView())
    await pass(200)
    await (what === 'has closed' ? close() : startAnew())
    service.coins = 60
    await pass(4)
    expect(words().at(-1)).toBe(PAID)
  },
)

test('who leaves the web page of a payment open and buys elsewhere meanwhile is thanked for that alone', async () => {
  const view = await openView()
  const close = await payOnPage(view)
  await view.buy(paid)
  service.coins = 60
  await pass(4)
  await openView()
  expect(words()).toEqual([PAID, UNKNOWN])
  await pass(100)
  await close()
  await pass(4)
  expect(words()).toEqual([PAID, UNKNOWN, UNKNOWN])
})

test('an answer of WeChat is about the last payment: an unclear one before it is still thanked for', async () => {
  const { seller } = await openView()
  phone.channels.answer('wechat_sdk', 'pay', true)
  for (const _ of [1, 2]) await dispatchPay(seller, { ...order, payType: 'WXPayApp' }, '')
  weChatService.publish({ type: 5, errCode: -2 })
  service.coins = 60
  await pass(4)
  expect(words()).toEqual(['已取消微信支付', PAID])
})

test.each(['SignAndPay', 'PayAndSign'])(
  'a contract is on its way as soon as Alipay has it (%s)',
  async (type) => {
    phone.channels.answer('alipay_sdk', 'pay', never)
    phone.channels.answer('native_alipay_cycle', 'isAlipayInstalled', true)
    phone.channels.answer('native_alipay_cycle', 'startCycleSign', null)
    const { seller } = await openView()
    expect(await keptPayments.isUnderWay(contractId())).toBe(false)
    void dispatchCyclePay(seller, CyclePayResult.make({ type }), 'AlipayApp')
    await pass(0)
    expect(await keptPayments.isUnderWay(contractId())).toBe(true)
  },
)

test('who stays in the payment app for minutes, as for a code or a new card, is thanked all the same', async () => {
  const { buy } = await openView()
  void buy(never)
  await pass(0)
  setAppForeground(false)
  await pass(200)
  service.coins = 60
  setAppForeground(true)
  await pass(4)
  expect(words()).toEqual([PAID])
})

test('the next user of the phone waits for no payment of the last one, though its answer comes after the logout', async () => {
  const { buy } = await openView()
  let answer = (_: object) => {}
  void buy(() => new Promise((resolve) => (answer = resolve)))
  await pass(0)
  expect(keptPayments.mine()).toHaveLength(1)
  userScope.end()
  await KeyValueStore.current.write('user_id', 8)
  expect(keptPayments.mine()).toEqual([])
  answer(paid)
  await pass(0)
  expect(keptPayments.mine()).toEqual([])
})
