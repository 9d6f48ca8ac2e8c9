import { expect, test } from 'vitest'
import { MessageDetailModel } from '~/chat/models/MessageDetailModel'
import { SendMsgBean } from '~/chat/models/SendMsgBean'
import { earningsOf, yuanText } from '../../Ledger'
import { relations } from '../../people/relations'
import { sealedClient } from '../../testClient'
import { phoneOf, testService } from '../../testService'
import { World } from '../../world'
import { chatMoney } from './chatMoney'

const service = await testService()

test('a man pays after his free messages, and her answer earns a part of it', async () => {
  const [man, woman] = [await sealedClient(service.url), await sealedClient(service.url)]
  const { userId: himself } = (await man.login('13800000002')).data
  const { userId: herself } = (await woman.login('13800000001')).data
  // Close friends have more free messages.
  relations(service.world).end(himself, herself)
  const detail = await man.call('social/friend/chat/basic', { sourceType: 'Chat', friendId: herself })
  const { msgFee, beans } = MessageDetailModel.read(detail.data)
  expect(msgFee).toBeGreaterThan(0)

  const write = async (content: string) =>
    SendMsgBean.read((await man.call('social/friend/chat/sendMsg', { friendId: herself, content })).data)
  const sent = []
  for (const text of ['一', '二', '三', '四', '加微信', '你这个笨蛋']) sent.push(await write(text))
  expect(sent.map(({ consumeBeans }) => consumeBeans)).toEqual([0, 0, 0, msgFee, 0, msgFee])
  expect(sent.at(-1)).toMatchObject({ beans: beans - 2 * msgFee, newContent: '你这个**' })
  expect(sent[4]?.resultCode).toBe('Only')

  const reply = async () =>
    SendMsgBean.read(
      (await woman.call('social/friend/chat/sendMsg', { friendId: himself, content: '嗯' })).data,
    )
  const earned = sent.reduce((sum, { presentCash }) => sum + Number(presentCash), 0)
  expect(Number((await reply()).receivedCash)).toBeCloseTo(earned)
  expect((await reply()).receivedCash).toBe('')
})

test('a greeting earns her who answers it as much as messages for the same coins', async () => {
  const [man, woman] = [await phoneOf(service, '13800000004'), await phoneOf(service, '13800000003')]
  const [him, her] = ['13800000004', '13800000003'].map((phone) => service.world.personByPhone(phone))
  if (!him || !her) return expect.unreachable()
  const { ledger } = service.world
  const [coins, cash] = [ledger.coinsOf(him.id), ledger.cashOf(her.id)]
  // The second request only asks for the answer of the first.
  for (let turn = 0; turn < 2; turn++) await man.call('social/friend/chat/chatUp', { friendId: her.id })
  const reply = async () =>
    (await woman.call('social/friend/chat/sendMsg', { friendId: him.id, content: '你好' })).data.receivedCash
  const fen = earningsOf(coins - ledger.coinsOf(him.id))
  expect(fen).toBeGreaterThan(0)
  expect([await reply(), await reply()]).toEqual([yuanText(fen), ''])
  expect(ledger.cashOf(her.id)).toBe(cash + fen)
})

test('close friends have three free messages a day, beside the first ones of all', () => {
  let now = 1_800_000_000_000
  const world = new World(() => now)
  const [her, him] = [world.person(10_901), world.person(10_902)]
  if (!her || !him) return expect.unreachable()
  const freeUntilPaid = () => {
    let free = 0
    while (chatMoney(world).chargeMessage(him, her)?.coins === 0) free++
    return free
  }
  const terms = () => chatMoney(world).termsOf(him, her).content
  const grow = (level: number) => relations(world).set(her.id, him.id, 10 * level ** 2)
  grow(9)
  expect(freeUntilPaid()).toBe(3)
  grow(10)
  expect(terms()).toContain('还可以免费发送3条')
  expect([freeUntilPaid(), freeUntilPaid()]).toEqual([3, 0])
  expect(terms()).not.toContain('免费发送')
  now += 24 * 3_600_000
  expect(freeUntilPaid()).toBe(3)
})

test('a message whose answer was lost is asked for again, and charged once', async () => {
  const man = await phoneOf(service, '13800000006')
  const ask = async (localMsgId: string) =>
    SendMsgBean.read(
      (await man.call('social/friend/chat/sendMsg', { friendId: 10_001, content: '在吗', localMsgId })).data,
    )
  // The app may have given up the first request while the service is still at work on it.
  const [first, again] = await Promise.all([ask('a'), ask('a')])
  expect(again).toEqual(first)
  expect((await ask('b')).msgId).not.toBe(first.msgId)
})

test('a message that was refused for a block is paid for once it may be sent', async () => {
  const [man, woman] = [await phoneOf(service, '13800000002'), await phoneOf(service, '13800000001')]
  const [him, her] = [10_902, 10_901]
  const write = (localMsgId = '') =>
    man.call('social/friend/chat/sendMsg', { friendId: her, content: '在吗', localMsgId })
  // His free messages are used up.
  while (!(await write()).data.consumeBeans);
  for (const [blocker, friendId] of [
    [man, her],
    [woman, him],
  ] as const) {
    await blocker.call('social/friend/relation/black', { friendId })
    expect((await write(`${friendId}`)).code).toBe(400)
    await blocker.call('social/friend/relation/recover', { friendId })
    expect((await write(`${friendId}`)).data.consumeBeans).toBeGreaterThan(0)
  }
})

test('texts of a code are refused with it', async () => {
  const man = await phoneOf(service, '13800000004')
  for (const code of [1001, 1010, 1011, 1020, 2502]) {
    const answer = await man.call('social/friend/chat/sendMsg', { friendId: 10_001, content: `#${code}` })
    expect(answer.code).toBe(code)
  }
  expect(await man.call('social/ai/robot/chat/basic', { robotId: 1_000_000_999 })).toMatchObject({
    code: 2501,
  })
})

test('members pay half for messages and greetings, in whole coins', () => {
  const { world } = service
  const [her, him] = ['13800000001', '13800000002'].map((phone) => world.personByPhone(phone))
  if (!her || !him) return expect.unreachable()
  her.messagePrice = 5
  const prices = [false, true].map((vip) => {
    him.vip = vip
    const before = world.ledger.coinsOf(him.id)
    chatMoney(world).chargeGreeting(him, her)
    return [chatMoney(world).priceOf(him, her), before - world.ledger.coinsOf(him.id)]
  })
  expect(prices).toEqual([
    [5, 10],
    [3, 5],
  ])
})
