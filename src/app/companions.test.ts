import { expect, onTestFinished, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { companionStore } from '../../service/features/companions/CompanionStore'
import { chatCards } from '../../service/features/companions/chatCards'
import { purchases } from '../../service/features/wallet/Purchases'
import { startWithService } from './testApp'
import { type CashierAnswer, playCashier } from './testCashier'

// These tests buy cards for companions, from the tap to the chat that costs nothing.

const { service, app } = await startWithService('13800000002')

// With several ways to pay a sheet would ask for one.
await fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify({ payments: 'wechat' }) })
const cashier = await playCashier(app, service)

/** Makes the seller of cards. It ends with the test, even when the test hangs. */
async function openSeller(robotId: number) {
  const { AiChatCardSeller } = await import('~/ai/chatCard/AiChatCardSeller')
  const sheet = new AbortController()
  const seller = new AiChatCardSeller(robotId, sheet.signal)
  onTestFinished(() => sheet.abort())
  seller.payments.greet(seller)
  await seller.cards.refresh()
  const me = app.session.userIdProvider.state ?? 0
  return {
    seller,
    close: () => sheet.abort(),
    hasCard: () => chatCards(service.world).endOf(me, robotId) !== null,
  }
}

const cases: [does: CashierAnswer, reads: string[], hasCard: boolean][] = [
  ['paid', ['充值成功'], true],
  ['twice', ['充值成功'], true],
  // Without an answer the new card tells that the payment has succeeded.
  ['silent', ['充值成功'], true],
  ['gone', [], false],
  ['cancelled', ['已取消微信支付'], false],
]
test.each(cases)('a card, %s: %j', async (does, reads, isBought) => {
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  cashier.plan(does)
  const { seller, hasCard } = await openSeller(1_000_000_001 + cases.findIndex(([one]) => one === does))
  expect(hasCard()).toBe(false)
  await Promise.all([seller.buy(), seller.buy()])
  await cashier.isLookedAfter()
  await soon(() => expect(toast.mock.calls.map(([text]) => text)).toEqual(reads))
  expect([cashier.seen.length, seller.hasPaid, hasCard()]).toEqual([1, isBought, isBought])
})

test('a user who has cancelled is not told that they have paid, though they have got a card elsewhere', async () => {
  const robotId = 1_000_000_007
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const { seller, hasCard } = await openSeller(robotId)
  const me = app.session.userIdProvider.state ?? 0
  cashier.plan('cancelled', () => chatCards(service.world).add(me, robotId, 3))
  await seller.buy()
  await cashier.isLookedAfter()
  expect([toast.mock.calls.map(([text]) => text), seller.hasPaid]).toEqual([['已取消微信支付'], false])
  expect(hasCard()).toBe(true)
})

test('a card that comes after its sheet was closed is seen in the next one, which says that it is on its way', async () => {
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const shop = purchases(service.world)
  shop.hearsAfter = 1_000_000
  onTestFinished(() => {
    shop.hearsAfter = 0
  })
  const robotId = 1_000_000_011
  const { seller, close } = await openSeller(robotId)
  cashier.plan('paid')
  await seller.buy()
  await soon(() => expect(seller.hasPaid).toBe(true))
  close()
  const next = await openSeller(robotId)
  const lasts = () => next.seller.cards.state.data?.info.payExpireTime
  expect(lasts()).toBe(0)
  expect(toast.mock.calls.map(([text]) => text)).toEqual([
    '充值成功',
    '支付已完成，稍后自动到账，请勿重复支付',
  ])
  shop.pay(shop.find(cashier.seen[0] ?? '') ?? expect.fail())
  await soon(() => expect(lasts()).toBeGreaterThan(0))
})

test('nobody is thanked for a card that could not be ordered, when they get one elsewhere', async () => {
  const robotId = 1_000_000_006
  const toast = vi.spyOn(app.toastQueue, 'enqueue')
  const { seller } = await openSeller(robotId)
  service.faults.next('user/pay/recharge/order', { code: 503 })
  await seller.buy()
  chatCards(service.world).add(app.session.userIdProvider.state ?? 0, robotId, 3)
  await seller.cards.load()
  expect(seller.cards.state.data?.info.payExpireTime).toBeGreaterThan(0)
  const words = toast.mock.calls.map(([text]) => text)
  expect([words, seller.hasPaid]).toEqual([['创建订单失败，请稍后重试'], false])
})

test('who leaves without a card is offered a coupon once, and who has paid may go', async () => {
  const { seller } = await openSeller(1_000_000_008)
  expect(seller.plan?.hasCoupon).toBe(false)
  expect(await seller.mayClose()).toBe(false)
  expect(seller.plan).toMatchObject({ hasCoupon: true, money: 33 })
  expect(await seller.mayClose()).toBe(true)
  const again = await openSeller(1_000_000_008)
  expect(await again.seller.mayClose()).toBe(true)
})

test('a companion whose making was not answered is made once, and only its maker can change it', async () => {
  const { aiRobotApi } = await import('~/ai/aiRobotApi')
  const { AiCharacterForm } = await import('~/ai/edit/AiCharacterForm')
  const { loadCharacterChoices } = await import('~/ai/edit/loadCharacterChoices')
  const { ObjectStorageUploader } = await import('~/media/upload/ObjectStorageUploader')
  const { signal } = new AbortController()
  const portrait = app.phone.files.create('a.png', new Blob(['a picture'])).path
  const headPic = (await new ObjectStorageUploader().uploadFile(portrait, 'user/cover')) ?? expect.fail()
  const form = new AiCharacterForm(await loadCharacterChoices(0, signal))
  form.set({
    ...{ attemptId: 'a try', headPic, nickname: '阿雪', sex: 'Female', birthday: '2000-03-05' },
    ...{ voiceId: 'warm-woman', profession: '教练', education: 'Master', robotAreYou: '搭子' },
    ...{ story: '她在雪里长大。', prologue: '走，滑雪去！' },
    tags: { character: ['开朗'], hobby: [], speakStyle: ['元气满满'] },
  })
  const create = () => aiRobotApi.create(form.toRequestMap())
  service.faults.next('social/ai/robot/create', { broken: 'lost' })
  await expect(create()).rejects.toThrow()
  form.set({ nickname: '小雪' })
  const { robotId } = await create()
  const { robotList } = await aiRobotApi.myRobots({})
  expect(robotList.map((robot) => [robot.robotId, robot.nickName])).toEqual([[robotId, '小雪']])

  expect((await loadCharacterChoices(robotId, signal)).robot?.nickName).toBe('小雪')
  const own = companionStore(service.world).find(robotId) ?? expect.fail()
  own.character = { ...own.character, createId: 10_001 }
  await expect(loadCharacterChoices(robotId, signal)).rejects.toThrow('只能编辑自己创建的人物')
  // When the service names no maker, nobody is locked out.
  own.character = { ...own.character, createId: 0 }
  expect((await loadCharacterChoices(robotId, signal)).robot?.nickName).toBe('小雪')
})

test('nobody is held back on a line that brings no answer', async () => {
  const { aiRobotApi } = await import('~/ai/aiRobotApi')
  const { seller } = await openSeller(1_000_000_010)
  vi.spyOn(aiRobotApi, 'getCoupon').mockReturnValueOnce(new Promise(() => {}))
  expect(await seller.mayClose()).toBe(true)
})

test('who leaves before the cards have come sees them with the coupon', async () => {
  const { AiChatCardSeller } = await import('~/ai/chatCard/AiChatCardSeller')
  const { aiRobotApi } = await import('~/ai/aiRobotApi')
  vi.spyOn(aiRobotApi, 'payTpl').mockReturnValueOnce(new Promise(() => {}))
  const seller = new AiChatCardSeller(1_000_000_009, new AbortController().signal)
  void seller.cards.refresh()
  expect(await seller.mayClose()).toBe(false)
  expect(seller.plan).toMatchObject({ hasCoupon: true })
})
