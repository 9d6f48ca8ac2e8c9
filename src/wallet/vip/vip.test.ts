import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Value } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { followCoupons, formatCouponCountdown } from './followCoupons'
import { TplCoupon, VipCenterInfo, VipTpl } from './VipCenterInfo'
import { membershipPayments, selectedTplOf, vipCenter } from './VipCenterNotifier'
import { VipSeller } from './VipSeller'

const server = vi.hoisted(() => ({ asked: [] as string[], answer: (_path: string): unknown => null }))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path }: { path: string }) => {
    server.asked.push(path)
    return server.answer(path)
  },
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))

const INFO = 'user/pay/recharge/vip/v2'
const key = { targetIndex: '', type: '' }
const page = new AbortController().signal

const plan = (tplId: number, more: Partial<VipTpl> = {}) => VipTpl.make({ tplId, money: tplId, ...more })
const offer = (tplList: VipTpl[], more: Partial<VipCenterInfo> = {}) => {
  const info = VipCenterInfo.write(VipCenterInfo.make({ payTypes: 'AlipayApp', tplList, ...more }))
  server.answer = (path) => (path === INFO ? info : null)
}
const count = (path: string) => server.asked.filter((one) => one === path).length
const fail = () => {
  server.answer = () => Promise.reject(new Error('offline'))
}

beforeEach(() => {
  installFakePlatform()
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance', 'Date'] })
})
afterEach(() => {
  userScope.end()
  server.asked.length = 0
  vi.useRealTimers()
  vi.clearAllMocks()
})

test('the chosen plan stays chosen while it is offered, also when a load fails', async () => {
  const vip = vipCenter(key)
  const selected = () => selectedTplOf(vip.state)?.tplId
  expect(selected()).toBeUndefined()
  offer([plan(1), plan(2), plan(3, { selected: true })])
  await vip.load()
  expect(selected()).toBe(3)
  vip.choose(plan(2))
  offer([plan(3, { selected: true }), plan(2), plan(1)])
  await vip.load()
  expect(selected()).toBe(2)
  fail()
  await vip.load()
  expect([selected(), vip.state.phase]).toEqual([2, 'data'])
  offer([plan(1), plan(3)])
  await vip.load()
  expect(selected()).toBe(1)
  expect(vipCenter({ ...key })).toBe(vip)
  expect(vipCenter({ ...key, type: 'Visit' })).not.toBe(vip)
})

test.each([
  ['the plan that the user has signed is not chosen any more: the next tap would sign it again', 1, 2],
  [
    'another plan, which the user has chosen before the service knows that they have signed, stays chosen',
    3,
    3,
  ],
])('%s', async (_, chosen, selected) => {
  const vip = vipCenter(key)
  const monthly = plan(1, { cyclePay: true })
  offer([monthly, plan(2), plan(3)])
  await vip.load()
  vip.choose(plan(chosen))
  offer([monthly, plan(2, { selected: true }), plan(3)], { hasCyclePay: true, remainDays: 31 })
  await vip.load()
  expect(selectedTplOf(vip.state)?.tplId).toBe(selected)
})

test('a coupon ends while the phone sleeps, and its price with it', async () => {
  const vip = vipCenter(key)
  offer([plan(98, { coupon: TplCoupon.make({ expireSecond: 600 }) })])
  await vip.load()
  const closed = new AbortController()
  followCoupons(vip, new Value(0), closed.signal)
  offer([plan(118)])
  vi.setSystemTime(Date.now() + 3_600_000)
  await vi.advanceTimersByTimeAsync(1000)
  expect(selectedTplOf(vip.state)?.money).toBe(118)
  closed.abort()
})

test('a coupon runs from the answer on, not from the tap on its plan, and its end loads the plans once', async () => {
  const vip = vipCenter(key)
  const withCoupon = (tplId: number, expireSecond: number) =>
    plan(tplId, { coupon: TplCoupon.make({ expireSecond }) })
  offer([withCoupon(1, 10), withCoupon(2, 60), plan(3)])
  await vip.load()
  const ended = new AbortController()
  const seconds = new Value(0)
  followCoupons(vip, seconds, ended.signal)
  expect(seconds.state).toBe(10)
  await vi.advanceTimersByTimeAsync(4000)
  const seen = [2, 3, 1].map((tplId) => {
    vip.choose(plan(tplId))
    return seconds.state
  })
  expect(seen).toEqual([56, 0, 6])

  // A coupon's end changes prices whichever plan is selected. A failed load isn't repeated each second.
  vip.choose(plan(3))
  fail()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(count(INFO)).toBe(2)
  vip.choose(plan(2))
  expect(seconds.state).toBe(36)
  ended.abort()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(count(INFO)).toBe(2)
  expect([59, 3725, 360_000].map(formatCouponCountdown)).toEqual(['00:59', '01:02:05', '100:00:00'])
})

test('whoever has signed a contract is thanked once they are a member: the first payment may fail', async () => {
  const vip = vipCenter(key)
  const seller = new VipSeller({ key, isSheet: false, showsWays: true }, page)
  offer([plan(1)])
  await vip.load()
  membershipPayments().begin(seller)
  const thanked = []
  for (const opened of [false, true]) {
    offer([plan(1)], { hasCyclePay: true, opened })
    await vip.load()
    thanked.push(seller.hasPaid)
  }
  expect(thanked).toEqual([false, true])
})

test('nobody agrees for the user to pay again and again, and what they have agreed to is what is ordered', async () => {
  const orders: unknown[] = []
  const seller = new VipSeller({ key, isSheet: false, showsWays: true }, page)
  const { vip } = seller
  const ordered = () => server.asked.filter((path) => path !== INFO)
  const consent = () => layers.shown().find(({ leaving }) => !leaving)
  const turn = () => new Promise((resolve) => setTimeout(resolve))

  await seller.buy()
  expect(vi.mocked(showToast).mock.calls).toEqual([['请先选择会员套餐']])
  offer([plan(1, { cyclePay: true }), plan(2)], { autoChooseAgreement: true })
  await vip.load()
  expect(seller.agreementAccepted.state).toBe(false)

  const dismissed = seller.buy()
  await turn()
  layers.close(consent()?.id ?? expect.fail())
  await dismissed
  expect([ordered(), seller.agreementAccepted.state, orders]).toEqual([[], false, []])

  // The plans are loaded anew while the user reads: the chosen plan is gone, and no other takes its place.
  const late = seller.buy()
  await turn()
  offer([plan(2)])
  await vip.load()
  layers.close(consent()?.id ?? expect.fail())
  await late
  expect(ordered()).toEqual([])

  // Who has agreed to a price hasn't agreed to another one.
  seller.agreementAccepted.set(true)
  offer([plan(2, { money: 99 })])
  await vip.load()
  expect(seller.agreementAccepted.state).toBe(false)

  offer([plan(1, { cyclePay: true })], { hasCyclePay: true })
  await vip.load()
  await seller.buy()
  expect(consent()).toBeUndefined()
})
