// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { chatCards } from '~/ai/chatCard/AiChatCardNotifier'
import { AiChatCardSeller } from '~/ai/chatCard/AiChatCardSeller'
import { AiChatPaySheet } from '~/ai/chatCard/AiChatPaySheet'
import { AIPayBean, AITplBean } from '~/ai/models/AIPayBean'
import { showAiChatPaySheet } from '~/ai/public'
import { start as startCompanions } from '~/ai/start'
import { CallUser, NetCallBean } from '~/call/models/NetCallBean'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { start as startCalls } from '~/call/start'
import { callProvider } from '~/call/state/CallProvider'
import type { ChatPageActions } from '~/chat/page/ChatPageActions'
import { handleChatEffect } from '~/chat/page/handleChatEffect'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import * as GiftPanel from '~/gift/panel/GiftPanel'
import { publishServerEvent } from '~/im/events/serverEvents'
import { pageStack } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { sessionOf } from '~/testing/sessions'
import { toastQueue } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { contractId, keptPayments } from '~/wallet/pay/keptPayments'
import { showRechargeFastBottomSheet, showVipCenterSheet } from '~/wallet/public'
import { coinPayments } from '~/wallet/recharge/RechargeNotifier'
import { RechargeTpl } from '~/wallet/recharge/RechargeRespDto'
import { start as startWallet } from '~/wallet/start'
import { TplCoupon, VipTpl } from '~/wallet/vip/VipCenterInfo'
import { membershipPayments } from '~/wallet/vip/VipCenterNotifier'
import { answers, asked, drawApp, open, phone, tap } from './testPages'

// In these tests users read what something costs on the app's real pages, and pay for what they have chosen.

beforeEach(() => {
  userIdProvider.set(7)
  asked.length = 0
  drawApp()
})

/** What was ordered, once the service has been asked for it. */
const order = () => waitFor(() => asked.find(([name]) => name === 'order')?.[1] ?? expect.fail('no order'))
const both = 'WXPayApp,AlipayApp'

test.each([
  ['微信支付', 'WXPayApp'],
  ['支付宝支付', 'AlipayApp'],
])('coins are ordered as they were chosen, by %s', async (way, payType) => {
  const pack = (tplId: number, money: number) =>
    RechargeTpl.write(RechargeTpl.make({ tplId, money, beans: 11 * money, givenBeans: money }))
  answers.set('info', () => ({ payTypes: both, tplList: [pack(1, 6), pack(2, 28)] }))
  await open('/recharge')
  await tap('280 +送 28 金币 ¥ 28')
  const prices = screen.getByRole('dialog', { name: '选择支付方式' }).textContent
  expect([prices, asked.map(([name]) => name).includes('order')]).toEqual([
    expect.stringContaining('308金币需支付：¥28'),
    false,
  ])
  await tap(way)
  expect(await order()).toMatchObject({ tplId: 2, payType })
})

test.each([
  ['android', 'order'],
  ['ohos', 'orderWithHarmony'],
] as const)('who may buy no more coins reads why: %s', async (name, question) => {
  phone.name = name
  onTestFinished(() => {
    phone.name = 'android'
  })
  const tpl = RechargeTpl.make({ tplId: 1, money: 6, productId: 'coins.1' })
  answers.set('info', () => ({ payTypes: 'AlipayApp', tplList: [RechargeTpl.write(tpl)] }))
  answers.set(question, () => {
    throw new ApiError(400, '今日充值已达上限')
  })
  await open('/recharge')
  await tap(/¥ 6$/)
  await screen.findByText('今日充值已达上限')
})

test('who sees no packages of coins can ask the customer service', async () => {
  await KeyValueStore.current.writeAll({ find_news_customer_url: 'https://help.test/' })
  answers.set('info', () => {
    throw new ApiError(400, '系统繁忙')
  })
  await open('/recharge')
  await tap('在线客服')
  expect(pageStack.top?.path).toBe('/webview')
})

test('who runs out of coins is offered packages that fit what they need', async () => {
  const tplList = [RechargeTpl.write(RechargeTpl.make({ money: 6 }))]
  answers.set('recom', () => ({ payTypes: 'AlipayApp', beans: 3, tplList }))
  answers.set('order', () => ({ content: 'an order' }))
  phone.channels.answer('alipay_sdk', 'pay', { resultStatus: '9000' })
  // Who asks for coins, such as a call that is about to end, hears whether there are some now.
  for (const buys of [false, true]) {
    const hasBought = showRechargeFastBottomSheet(50)
    await screen.findByRole('button', { name: /¥ 6$/ })
    expect(asked).toContainEqual(['recom', { beans: 50 }])
    if (buys) await tap(/¥ 6$/)
    await tap('关闭')
    expect(await hasBought).toBe(buys)
  }
})

test('who buys coins, closes the sheet and needs some again at once sees them come', async () => {
  const own = (beans: number) => {
    const tplList = [RechargeTpl.write(RechargeTpl.make({ money: 6 }))]
    const info = { payTypes: 'AlipayApp', beans, rechargeBeans: beans, tplList }
    for (const name of ['info', 'recom']) answers.set(name, () => info)
  }
  own(3)
  answers.set('order', () => ({ content: 'an order' }))
  phone.channels.answer('alipay_sdk', 'pay', { resultStatus: '9000' })
  const hasBought = showRechargeFastBottomSheet(5)
  await tap(/¥ 6$/)
  await screen.findByText('充值成功')
  await tap('关闭')
  expect(await hasBought).toBe(true)
  const told = vi.spyOn(toastQueue, 'enqueue')
  // A call costs more than a message: the next sheet offers other packages.
  const toast = vi.spyOn(toastQueue, 'enqueue')
  handleChatEffect({ kind: 'rechargeScene', scene: 50 }, {} as ChatPageActions)
  await screen.findByText('支付已完成，稍后自动到账，请勿重复支付')
  expect(toast).toHaveBeenCalledOnce()
  await waitFor(() => expect(asked).toContainEqual(['recom', { beans: 50 }]))
  await waitFor(() => expect(screen.getAllByText('3')).toHaveLength(1))
  own(63)
  await screen.findByText('63')
  expect(told.mock.calls.map(([text]) => text)).not.toContain('余额不足')
})

test.each([
  { what: 'coins', payments: coinPayments, open: () => showRechargeFastBottomSheet(5) },
  { what: 'a membership', payments: membershipPayments, open: () => showVipCenterSheet() },
  { what: 'a card', payments: () => chatCards(9).payments, open: () => showAiChatPaySheet(9) },
])('who comes to buy $what again at once reads once that it is on its way', async ({ payments, open }) => {
  const closed = { signal: AbortSignal.abort(), thanks: '', hasPaid: false, showMessage() {} }
  const payment = payments().begin(closed)
  onTestFinished(() => payments().forget(payment))
  const toast = vi.spyOn(toastQueue, 'enqueue')
  layers.setPage('the chat')
  onTestFinished(() => layers.setPage(null))
  act(() => void open())
  const told = () => toast.mock.calls.filter(([text]) => text === '支付结果确认中，请稍后查看')
  await waitFor(() => expect(told()).toHaveLength(1))
  for (const page of ['the agreement', 'the chat']) await act(async () => layers.setPage(page))
  expect(told()).toHaveLength(1)
})

test.each([
  ['membership', '开通成功'],
  ['card 9', '充值成功'],
])('who has paid for a %s just before the page was loaded anew is thanked', async (goods, thanks) => {
  answers.set('v2', () => ({ remainDays: 31 }))
  answers.set('tpl', () => AIPayBean.write(AIPayBean.make({ payExpireTime: 60 })))
  await keptPayments.keep({ id: goods, at: Date.now(), goods, owned: 0, isPaid: false })
  userScope.end()
  const login = { session: sessionOf(7), restored: true, signal: userScope.signal }
  for (const start of [startWallet, startCompanions]) start(login)
  await screen.findByText(thanks)
})

const plan = (tplId: number, tplName: string, money: number, fields = {}) =>
  VipTpl.write(
    VipTpl.make({ tplId, tplName, money, originalMoney: 2 * money, selected: tplId === 1, ...fields }),
  )

test('the membership that the user has chosen is what the button names, and what is ordered', async () => {
  answers.set('v2', () => ({ payTypes: 'AlipayApp', tplList: [plan(1, '月卡', 30), plan(2, '季卡', 68)] }))
  await open('/vip-center')
  await tap(/季卡/, 'radio')
  await tap(/^￥ ?68 立即开通$/)
  expect(await order()).toMatchObject({ tplId: 2 })
})

test('a consent to pay again each month counts only as long as it is ticked', async () => {
  answers.set('v2', () => ({ payTypes: 'AlipayApp', tplList: [plan(1, '连续包月', 25, { cyclePay: true })] }))
  await open('/vip-center?triggerType=a')
  const box = await screen.findByRole<HTMLInputElement>('checkbox')
  await act(async () => box.click())
  expect(box.checked).toBe(true)
  // The user looks at another app, and comes back.
  act(() => setAppForeground(false))
  answers.set('v2', () => ({
    detail: '欢迎回来',
    payTypes: 'AlipayApp',
    tplList: [plan(1, '连续包月', 25, { cyclePay: true })],
  }))
  await act(async () => setAppForeground(true))
  await screen.findByText('欢迎回来')
  expect(box.checked).toBe(true)
  await act(async () => box.click())
  expect(box.checked).toBe(false)
  await tap(/立即开通（/)
  await screen.findByRole('button', { name: '同意并开通' })
})

test.each([
  // What the user owns, whether they have signed, and then the view anew.
  ['has come', ['v2', 'v2', 'v2'], undefined],
  ['was signed in another window', ['v2'], '支付结果确认中，请稍后查看'],
])('a contract that %s while the user is asked how to pay is not signed again', async (what, asks, reads) => {
  const own = (hasCyclePay: boolean) =>
    answers.set('v2', () => ({
      detail: hasCyclePay ? '会员生效中' : '',
      hasCyclePay,
      payTypes: both,
      tplList: [plan(1, '连续包月', 25, { cyclePay: true })],
    }))
  own(false)
  await open('/vip-center')
  const box = await screen.findByRole('checkbox')
  await act(async () => box.click())
  await tap(/立即开通（/)
  await screen.findByRole('dialog', { name: '选择支付方式' })
  if (what === 'has come') {
    own(true)
    await act(() => moments.membershipChanged.run())
  } else {
    const turn = `payments ${contractId()}`
    phone.turns.taken.add(turn)
    onTestFinished(() => phone.turns.free(turn))
  }
  asked.length = 0
  await tap('支付宝支付')
  await waitFor(() => expect(asked.map(([name]) => name)).toEqual(asks))
  if (reads) await screen.findByText(reads)
})

test('a consent to pay again each month stays ticked while the user reads the agreement, not in the next sheet', async () => {
  layers.setPage('the chat')
  onTestFinished(() => layers.setPage(null))
  answers.set('v2', () => ({ payTypes: 'AlipayApp', tplList: [plan(1, '连续包月', 25, { cyclePay: true })] }))
  for (let time = 0; time < 2; time++) {
    const hasBought = showVipCenterSheet()
    const box = await screen.findByRole<HTMLInputElement>('checkbox')
    expect(box.checked).toBe(false)
    await act(async () => box.click())
    act(() => layers.setPage('the agreement'))
    act(() => layers.setPage('the chat'))
    expect(screen.getByRole<HTMLInputElement>('checkbox').checked).toBe(true)
    await tap('关闭')
    expect(await hasBought).toBe(false)
    await waitFor(() => expect(screen.queryByRole('checkbox')).toBeNull())
  }
})

test('a card for a companion costs what stands on the plan that the user has tapped', async () => {
  const tplList = [18, 38].map((money) =>
    AITplBean.make({ tplId: money, tplName: `${money}天`, money, discountMoney: 5 }),
  )
  answers.set('tpl', () => AIPayBean.write(AIPayBean.make({ payTypes: both, tplList })))
  act(() => void showAiChatPaySheet(1_000_000_001))
  await tap(/^38天 ￥ 38/)
  await tap('立即开通')
  await screen.findByText((_, element) => element?.textContent === '需支付：¥38')
  await tap('微信支付')
  expect(await order()).toMatchObject({ tplId: 38, robotId: 1_000_000_001 })
})

test('a coupon for a card ends with its time: the plan costs more at once, and stays chosen', async () => {
  const month = (fields: Partial<AITplBean>) => AITplBean.make({ tplId: 2, tplName: '30天', ...fields })
  const cards = (plan: AITplBean) => {
    const tplList = [AITplBean.make({ tplId: 1, tplName: '3天', money: 12 }), plan]
    answers.set('tpl', () => AIPayBean.write(AIPayBean.make({ payTypes: both, tplList })))
  }
  cards(month({ money: 33, hasCoupon: true, couponExpire: 2 }))
  act(() => void showAiChatPaySheet(1_000_000_001))
  await screen.findByRole('button', { name: /^30天 ￥ 33/, pressed: true })
  cards(month({ money: 38 }))
  // The user is being asked how to pay when the offer ends.
  await tap('立即开通')
  await screen.findByText((_, element) => element?.textContent === '需支付：¥33')
  await screen.findByRole('button', { name: /^30天 ￥ 38/, pressed: true, hidden: true })
  await tap('支付宝支付')
  await screen.findByText('价格已变化，请重新确认')
  expect(asked.map(([name]) => name)).not.toContain('order')
})

test('a coupon for a card that has ended while its sheet was closed marks no plan in the next one', async () => {
  const days = AITplBean.make({ tplId: 1, tplName: '3天', money: 12 })
  const month = AITplBean.make({ tplId: 2, tplName: '30天', money: 38 })
  const openSheet = (...tplList: AITplBean[]) => {
    answers.set('tpl', () => AIPayBean.write(AIPayBean.make({ payTypes: both, tplList })))
    return render(
      <AiChatPaySheet seller={new AiChatCardSeller(1_000_000_002, new AbortController().signal)} />,
    )
  }
  const first = openSheet(days, { ...month, money: 33, hasCoupon: true, couponExpire: 600 })
  await screen.findByRole('button', { name: /^30天 ￥ 33/, pressed: true })
  first.unmount()
  const later = Date.now() + 3_600_000
  vi.spyOn(Date, 'now').mockImplementation(() => later)
  openSheet(days, month)
  await screen.findByRole('button', { name: /^30天 ￥ 38/ })
  screen.getByRole('button', { name: /^3天 ￥ 12/, pressed: true })
})

test('nobody pays more for a membership than they have read, though its coupon ends meanwhile', async () => {
  const offer = (money: number, fields = {}) =>
    answers.set('v2', () => ({ payTypes: both, tplList: [plan(3, '季卡', money, fields)] }))
  offer(98, { coupon: TplCoupon.make({ expireSecond: 2 }) })
  await open('/vip-center')
  await tap(/^￥ ?98 立即开通$/)
  offer(118)
  await screen.findByText((_, element) => element?.textContent === '需支付：¥98')
  await screen.findByRole('button', { name: /^￥ ?118 立即开通$/, hidden: true })
  await tap('支付宝支付')
  await screen.findByText('价格已变化，请重新确认')
  expect(asked.map(([name]) => name)).not.toContain('order')
})

test('the price of a call stands there before it begins', async () => {
  const price = { title: '视频通话', desc: '80金币/分钟', action: 'Call', callType: 'Video' }
  answers.set('priceV3', () => ({ priceList: [NetCallPrice.write(NetCallPrice.make(price))] }))
  answers.set('homePage', () => ({ nickname: '阿树' }))
  await open('/personal-home/8')
  await tap('视频通话')
  await screen.findByText('80金币/分钟')
  expect(asked.map(([name]) => name)).not.toContain('create')
})

test('a gift in a call is for the person in that call', async () => {
  const panel = vi.spyOn(GiftPanel, 'openGiftPanel').mockResolvedValue()
  const call = { callId: 82, channelId: 'c', token: 't', callerInfo: CallUser.make({ userId: 8 }) }
  callProvider().setIncomingCallInfo(NetCallBean.make(call), false)
  await open('/phone-call')
  await tap('送礼物')
  await waitFor(() => expect(panel.mock.calls[0]?.[0]).toBe('8'))
  await act(() => callProvider().hangUp())
})

test('an open gift panel shows the coins that are left, whatever has taken the others', async () => {
  const leave = (beans: number) => {
    const gift = { chatGiftId: 1, giftName: '玫瑰', beans: 10 }
    answers.set('giftsInfo', () => ({ beans, giftGroupList: [{ giftList: [gift] }] }))
  }
  startCalls({ session: sessionOf(7), restored: false, signal: userScope.signal })
  leave(50)
  act(() => void GiftPanel.openGiftPanel('8', {}))
  await screen.findByRole('button', { name: /50 ?去充值/ })

  leave(40)
  act(() => void publishServerEvent('NetCallDeductBeans', { totalBeans: 40 }))
  await screen.findByRole('button', { name: /40 ?去充值/ })

  leave(5)
  answers.set('sendGift', () => {
    throw new ApiError(1010, '余额不足')
  })
  await tap(/玫瑰/)
  await tap('赠送')
  await screen.findByRole('button', { name: /5 ?去充值/ })

  act(() => setAppForeground(false))
  leave(3)
  await act(async () => setAppForeground(true))
  await screen.findByRole('button', { name: /3 ?去充值/ })
})

test('what it costs to write to somebody is asked of that very person', async () => {
  answers.set('detail', () => ({ chargeRelationDesc: '付费关系' }))
  answers.set('charge', () => ({ content: '5金币/条' }))
  await open('/chat-setting/8')
  await tap('付费关系')
  await screen.findByText('5金币/条')
  expect(asked).toContainEqual(['charge', { friendId: 8 }])
})
