import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { ChannelError } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'
import { CoinSeller } from '../recharge/CoinSeller'
import { harmonyIap } from './HarmonyIap'

vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: Record<string, string> }) =>
    answers[path.split('/').at(-1) ?? '']?.(body) ?? null,
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))

/** A package of coins, whose last text the service has sent as a number. */
const tpl = { tplId: 1, productId: 'coins.1', money: 6, givenBeansForAlipay: 10 }
/** The receipts that the service has got, and the orders that the shop has sold and the app has not finished. */
let receipts: string[] = []
let unfinished: string[] = []
let orderTakes = Promise.resolve()
const answers: Record<string, (body: Record<string, string>) => unknown> = {
  info: () => ({ rechargeBeans: new Set(receipts).size * 60, tplList: [tpl] }),
  v2: () => ({}),
  orderWithHarmony: async () => {
    await orderTakes
    return { orderNo: 'W' }
  },
  harmony: ({ jwsPurchaseOrder = '' }) => void receipts.push(jwsPurchaseOrder),
}

/** The shop, which has got an order of the app and answers when the test says so. */
interface Visit {
  pay(): void
  answer(): void
}
let visits: Visit[] = []
let phone: FakePlatform

const purchase = (id: string) => ({ jwsPurchaseOrder: id, purchaseOrderId: id, purchaseToken: id })
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
/** What the user reads. A blank text shows nothing. */
const words = () => vi.mocked(showToast).mock.calls.flatMap(([text]) => text || [])
const PAID = '充值成功'
const UNKNOWN = '支付结果确认中，请稍后查看'

beforeEach(async () => {
  vi.useFakeTimers()
  phone = installFakePlatform({ name: 'ohos', boxes: { user_data: { user_id: 7 } } })
  const { channels } = phone
  KeyValueStore.reset()
  await KeyValueStore.instance()
  receipts = []
  unfinished = []
  visits = []
  orderTakes = Promise.resolve()
  channels.answer('native_iap', 'queryEnvironmentStatus', null)
  channels.answer('native_iap', 'queryUnfinishedPurchases', ({ productType }: any) =>
    productType === 0 ? unfinished.map(purchase) : [],
  )
  channels.answer('native_iap', 'finishPurchase', ({ purchaseToken }: any) => {
    unfinished = unfinished.filter((id) => id !== purchaseToken)
  })
  channels.answer('native_iap', 'createPurchase', () => {
    const id = `P${visits.length}`
    return new Promise((answer) => {
      visits.push({ pay: () => void unfinished.push(id), answer: () => answer(purchase(id)) })
    })
  })
})
afterEach(async () => {
  for (const visit of visits) visit.answer()
  await pass(0)
  userScope.end()
  vi.useRealTimers()
})

async function openSeller() {
  const page = new AbortController()
  const shop = { query: { kind: 'normal' }, rechargeEntry: 'My', paidText: PAID } as const
  const seller = new CoinSeller({ ...shop, choose: async () => undefined }, page.signal)
  seller.payments.greet(seller)
  await seller.coins.load()
  const [offer = expect.fail()] = seller.coins.state.info?.tplList ?? []
  /** Taps the package. Gives the user's visit to the shop, when that has opened. */
  const buy = async () => {
    void seller.buy(offer)
    await pass(0)
    return visits.at(-1) as Visit
  }
  return { seller, page, buy }
}

/** Leaves the app and comes back, as for a look at an SMS; then the shop is silent for so long. */
async function leaveFor(ms: number, silence = 0) {
  setAppForeground(false)
  await pass(ms)
  setAppForeground(true)
  await pass(silence)
}

test('a page waits no more than 10 s for a shop that takes the money and never answers', async () => {
  const { seller, buy } = await openSeller()
  const visit = await buy()
  visit.pay()
  await leaveFor(60_000, 9000)
  expect([words(), seller.isPaying.state]).toEqual([[], true])
  await pass(1000)
  expect([words(), seller.isPaying.state, seller.hasPaid]).toEqual([[UNKNOWN, PAID], false, true])
  expect([receipts, unfinished]).toEqual([['P0'], []])
  visit.answer()
  await pass(0)
  expect([words(), receipts]).toEqual([[UNKNOWN, PAID], ['P0']])
})

test('whoever pays after all is thanked, also while they buy again', async () => {
  const { seller, buy } = await openSeller()
  const first = await buy()
  await leaveFor(60_000, 10_000)
  expect([words(), seller.isPaying.state]).toEqual([[UNKNOWN], false])
  const second = await buy()
  first.pay()
  first.answer()
  await pass(0)
  expect([words(), receipts, seller.isPaying.state]).toEqual([[UNKNOWN, PAID], ['P0'], true])
  second.pay()
  second.answer()
  await pass(0)
  expect([receipts, seller.isPaying.state]).toEqual([['P0', 'P1'], false])
})

test.each([
  { when: 'while the page waits for the shop', silence: 0, repairs: 0, reads: [PAID] },
  { when: 'once the page has stopped waiting', silence: 10_000, repairs: 1, reads: [UNKNOWN] },
])(
  'a repair $when: one of the two delivers a purchase and tells of it',
  async ({ silence, repairs, reads }) => {
    const { buy } = await openSeller()
    const visit = await buy()
    await leaveFor(1000, silence)
    visit.pay()
    const repaired = harmonyIap.compensateAll()
    await pass(0)
    visit.answer()
    expect(await repaired).toBe(repairs)
    await pass(0)
    expect([words(), receipts]).toEqual([reads, ['P0']])
  },
)

test('a repair waits for no page that is closed, though the shop has never let go of the user', async () => {
  const { page, buy } = await openSeller()
  const visit = await buy()
  visit.pay()
  const repaired = harmonyIap.compensateAll()
  page.abort()
  await pass(0)
  expect([await repaired, receipts]).toEqual([1, ['P0']])
})

test.each([
  { who: 'still waits', opens: true },
  { who: 'has left the page', opens: false },
])('a slow order is no silent shop; when it comes, the user $who', async ({ opens }) => {
  orderTakes = sleep(30_000)
  const { seller, page, buy } = await openSeller()
  void buy()
  await leaveFor(1000, 28_000)
  expect([words(), seller.isPaying.state, visits]).toEqual([[], true, []])
  if (!opens) page.abort()
  await pass(1000)
  expect([words(), seller.isPaying.state, visits.length > 0]).toEqual([[], opens, opens])
})

test('coins that the page has seen while the shop was finishing are not said to be on their way', async () => {
  const { buy } = await openSeller()
  const visit = await buy()
  setAppForeground(false)
  visit.pay()
  setAppForeground(true)
  phone.channels.answer('native_iap', 'finishPurchase', () => sleep(1000))
  visit.answer()
  await pass(2000)
  expect(words()).toEqual([PAID])
  await openSeller()
  expect(words()).toEqual([PAID])
})

test('whoever has paid is not asked to try again when the shop fails and the coins come late', async () => {
  phone.channels.answer('native_iap', 'createPurchase', () => {
    unfinished.push('P0')
    throw new ChannelError('system_error', '')
  })
  const credit = ({ jwsPurchaseOrder = '' }) => void setTimeout(() => receipts.push(jwsPurchaseOrder), 3000)
  vi.spyOn(answers, 'harmony').mockImplementation(credit)
  const { seller, buy } = await openSeller()
  await buy()
  expect([words(), seller.isPaying.state]).toEqual([[UNKNOWN], false])
  await pass(10_000)
  expect(seller.coins.state.info?.rechargeBeans).toBe(60)
})

const fail = () => Promise.reject(new ChannelError('system_error', ''))

test('whoever has paid is not asked to try again when the shop fails and the service takes no receipt', async () => {
  phone.channels.answer('native_iap', 'createPurchase', () => {
    unfinished.push('P0')
    return fail()
  })
  const { buy } = await openSeller()
  for (const what of ['harmony', 'info']) vi.spyOn(answers, what).mockImplementation(fail)
  await buy()
  expect(words()).toEqual([UNKNOWN])
})

test('whoever finds the shop closed reads so', async () => {
  for (const name of ['createPurchase', 'queryUnfinishedPurchases'])
    phone.channels.answer('native_iap', name, fail)
  await (await openSeller()).buy()
  expect(words()).toEqual(['华为支付暂时不可用，请稍后重试'])
})

test('a purchase that the shop could never finish is not made good at each start', async () => {
  phone.channels.answer('native_iap', 'queryUnfinishedPurchases', [
    { jwsPurchaseOrder: 'P0', purchaseToken: '' },
  ])
  expect([await harmonyIap.compensateAll(), receipts]).toEqual([0, []])
})
