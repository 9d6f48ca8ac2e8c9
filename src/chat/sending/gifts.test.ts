// Imported first: puts stand-ins in place of modules that the others load.
import '../testChat'

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { buildSettings } from '~/core/buildSettings'
import { sleep } from '~/core/signals'
import { LiveGiftDto } from '~/gift/models/GiftInfoBeans'
import { type GiftPanelNotifier, giftPanelNotifierFor } from '~/gift/panel/GiftPanelNotifier'
import { type GiftRefusal, handleRefusal } from '~/gift/panel/GiftRefusal'
import { giftsInPayment } from '~/gift/panel/giftsInPayment'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { contentOf } from '~/im/models/ChatMessage'
import { ChatUser, MsgStyle } from '~/im/models/ChatUser'
import { TransportError } from '~/net/TransportError'
import { IM_OK } from '~/platform/im'
import { customContent } from '~/testing/messages'
import { layers } from '~/ui/layers'
import { describeChat, last, ME, openChat, PEER, refuse, settle, storedWith, world } from '../testChat'

const sheet = vi.hoisted(() => vi.fn(async () => false))
vi.mock('~/wallet/public', () => ({ showRechargeFastBottomSheet: sheet }))

const effect = { webpUrl: 'rose.webp' }
const rose = LiveGiftDto.read({ chatGiftId: 5, giftName: '玫瑰', pic: 'rose.png', specialParams: effect })
const paid = (fields = {}) => ({ beans: 90, consumeBeans: 10, ...fields })
const answer = (give: () => unknown) => world.answers.set('sendGift', give)

/** Sends a gift as a view does. Gives what the user sees then: a text, or the number of coins that are offered. */
async function give(panel: GiftPanelNotifier = giftPanelNotifierFor(PEER), gift = rose, options = {}) {
  sheet.mockClear()
  world.toast.mockClear()
  const sent = panel.sendGift(gift, 1, options).then(
    (result) => (result ? 'sent' : 'dropped'),
    (refusal: GiftRefusal) => handleRefusal(refusal),
  )
  await settle()
  const outcome = await sent
  if (typeof outcome === 'string') return outcome
  return sheet.mock.calls.flat()[0] ?? world.toast.mock.calls.flat()[0]
}

beforeEach(() => {
  answer(() => paid())
  world.answers.set('giftsInfo', () => ({ beans: 80 }))
})

const hint = { goldExpendBubbleContent: '充值更优惠', goldExpendBubbleTime: '5' }
test.each<[string, () => unknown, unknown]>([
  ['too few coins', refuse(1001, '金币不足'), 0],
  ['too few coins, with a hint', refuse(1001, '金币不足', hint), '充值更优惠'],
  ['a hint for no time', refuse(1001, '金币不足', { ...hint, goldExpendBubbleTime: '0' }), 0],
  ['used up, with a hint', refuse(1010, '已用完', hint), '充值更优惠'],
  ['used up', refuse(1010, '已用完'), '已用完'],
  ['300 coins are missing', refuse(1011, '300'), 300],
  ['coins are missing', refuse(1011, '余额不足'), 0],
  ['another refusal', refuse(400, '礼物已下架'), '礼物已下架'],
  ['a dialog of the service', refuse(505, '请求失败'), undefined],
])('a refusal costs nothing and sends nothing: %s', async (_, refusal, told) => {
  const chat = await openChat()
  answer(refusal)
  expect(await give()).toBe(told)
  expect([chat.state.messages, world.steps]).toEqual([[], ['sendGift']])
  expect(giftPanelNotifierFor(PEER).state.isSending).toBe(false)
  // The next failure has words of its own.
  expect(await give(giftPanelNotifierFor('abc'))).toBe('礼物信息异常')
})

test.each([
  ['nobody', '0', rose, '礼物信息异常'],
  ['no gift', PEER, LiveGiftDto.missing, '礼物信息异常'],
  ['the user himself', String(ME), rose, '不能给自己发消息'],
])('nothing is bought for %s', async (_, peerId, gift, told) => {
  expect([await give(giftPanelNotifierFor(peerId), gift), world.steps]).toEqual([told, []])
})

test('nothing is bought while messages cannot be sent', async () => {
  vi.spyOn(world.engine, 'createMessage').mockReturnValue(null as never)
  expect([await give(), world.steps]).toEqual(['当前连接不可用，请检查网络设置~', []])
})

test('a gift is paid for, stands in the chat with its effect, and says nothing of the balance', async () => {
  const msgStyle = MsgStyle.make({ bg: 'close.png' })
  world.answers.set('basic', describeChat({ user: ChatUser.make({ userId: ME, msgStyle }) }))
  const chat = await openChat()
  const quote = ChatQuoteInfo.make({ quoteType: 'Dynamic', postId: 4 })
  answer(() => paid({ maxBean: 9000, presentCash: '0.50', giftInfo: { giftName: '红玫瑰' } }))
  expect(await give(undefined, rose, { quote })).toBe('sent')
  expect(world.bodies).toMatchObject([
    {
      friendId: 8,
      chatGiftId: 5,
      count: 1,
      fromBag: 'False',
      sourceType: 'Chat',
      quoteType: 'Dynamic',
      postId: 4,
    },
  ])
  expect(giftPanelNotifierFor(PEER).state.beans).toBe(90)
  expect(contentOf(last(chat), 'Gift')).toMatchObject({
    giftId: 5,
    giftName: '红玫瑰',
    giftPic: 'rose.png',
    price: 10,
  })
  expect(last(chat)).toMatchObject({
    sdkMessage: { sentStatus: 'sent' },
    business: { presentCash: '0.50', quoteInfo: { postId: 4 } },
    bubbleStyle: msgStyle,
  })
  expect(JSON.stringify(storedWith())).not.toMatch(/9000|\b90\b/)
  expect(world.effects).toEqual([
    { kind: 'giftAnimation', animation: expect.objectContaining({ webUrl: 'rose.webp' }), isPeers: false },
  ])
})

test('a gift of the peer is known as theirs', async () => {
  await openChat()
  const content = customContent('Gift', { form: { chatGiftId: 5 }, specialParams: effect })
  world.engine.receive({ targetId: PEER, content })
  await settle()
  expect(world.effects).toEqual([expect.objectContaining({ kind: 'giftAnimation', isPeers: true })])
})

test('a gift whose message fails after the payment is sent again without another one', async () => {
  const chat = await openChat()
  world.engine.fail('send', 30003)
  expect(await give()).toBe('sent')
  expect(last(chat)).toMatchObject({ sdkMessage: { sentStatus: 'failed' }, failType: 'IM' })
  chat.resendMessage(last(chat))
  await settle()
  expect(last(chat).sdkMessage.sentStatus).toBe('sent')
  expect(world.steps).toEqual(['sendGift', 'im', 'im'])
})

test.each([
  ['is kept for the next start', 30003, 1],
  ['is done once the peer has it', IM_OK, 0],
])('a paid gift that the device refuses to store %s', async (_, code, kept) => {
  await openChat()
  world.engine.fail('insert', 33002)
  if (code !== IM_OK) world.engine.fail('send', code)
  expect(await give()).toBe('sent')
  expect(storedWith()).toEqual([])
  expect(giftsInPayment.entries).toHaveLength(kept)
})

test.each([
  ['cannot be read', { beans: 90, giftInfo: 'rose' }],
  ['says nothing of the balance', { consumeBeans: 10 }],
])('an answer that %s is no failure, and the balance is loaded', async (_, result) => {
  const chat = await openChat()
  answer(() => result)
  expect(await give()).toBe('sent')
  expect(contentOf(last(chat), 'Gift')).toMatchObject({ giftName: '玫瑰' })
  expect(giftPanelNotifierFor(PEER).state.beans).toBe(80)
})

test('after a lost answer the balance is shown, and the same gift is asked for under the same id', async () => {
  const chat = await openChat()
  const panel = giftPanelNotifierFor(PEER)
  let loadBalance = (_: object) => {}
  world.answers.set('giftsInfo', () => new Promise((resolve) => (loadBalance = resolve)))
  answer(() => {
    throw new TransportError('receiveTimeout')
  })
  const told = give()
  await settle()
  expect(panel.state.isSending).toBe(true)
  loadBalance({ beans: 70 })
  expect(await told).toContain('礼物可能已送出')
  expect(panel.state).toMatchObject({ beans: 70, isSending: false })

  answer(() => paid())
  for (const _ of ['again', 'another']) {
    await settle(200)
    expect(await give()).toBe('sent')
  }
  const [lost, atOnce, again, another] = world.bodies.map(({ localMsgId }) => localMsgId)
  expect([lost === atOnce, lost === again, again === another]).toEqual([true, true, false])
  expect(chat.state.messages.map(({ localId }) => localId)).toEqual([again, another])
})

test('a gift whose answer is lost is asked for once where each request would cost coins', async () => {
  vi.spyOn(buildSettings, 'chargesOnce', 'get').mockReturnValue(false)
  await openChat()
  answer(() => {
    throw new TransportError('receiveTimeout')
  })
  expect(await give()).toContain('礼物可能已送出')
  expect([world.bodies.length, giftPanelNotifierFor(PEER).state.beans]).toEqual([1, 80])
})

test('a gift that goes on with a tap reaches the peer as the service has it, not the catalogue', async () => {
  const chat = await openChat()
  answer(() => {
    throw new TransportError('receiveTimeout')
  })
  await give(undefined, rose, { quote: ChatQuoteInfo.make({ quoteType: 'Dynamic', postId: 4 }) })
  world.toast.mockClear()
  chat.resendMessage(last(chat))
  await settle(20_000)
  expect(world.toast.mock.calls).toEqual([[expect.stringContaining('礼物可能已送出')]])

  const specialParams = { webpUrl: 'red.webp' }
  const giftInfo = { giftName: '红玫瑰', giftPic: 'red.png', specialParams }
  answer(() => paid({ presentCash: '0.50', giftInfo }))
  chat.resendMessage(last(chat))
  await settle()
  const [arrived] = world.engine.sent.map(parseImMessage)
  expect(arrived).toMatchObject({
    content: { giftId: 5, count: 1, price: 10, giftName: '红玫瑰', giftPic: 'red.png', specialParams },
    business: { presentCash: '0.50', quoteInfo: { postId: 4 } },
  })
  expect(last(chat)).toMatchObject({ content: arrived?.content, sdkMessage: { sentStatus: 'sent' } })
  expect(world.effects).toMatchObject([{ animation: { webUrl: 'red.webp' } }])
})

test.each([
  ['in the chat is offered coins', 'the chat', [[30]], []],
  ['on another page by then only reads so', 'a call', [], [['余额不足']]],
])('who has too few coins for a gift that goes on with a tap, and is %s', async (_, page, offered, told) => {
  layers.setPage('the chat')
  const chat = await openChat()
  answer(() => {
    throw new TransportError('receiveTimeout')
  })
  await give()
  answer(() => sleep(1000).then(refuse(1011, '30')))
  world.toast.mockClear()
  chat.resendMessage(last(chat))
  layers.setPage(page)
  await settle(2000)
  layers.setPage(null)
  expect([sheet.mock.calls, world.toast.mock.calls]).toEqual([offered, told])
})

test('taps at 0, 150 and 250 ms buy two gifts', async () => {
  const panel = giftPanelNotifierFor(PEER)
  const taps = [0, 150, 250].map(async (at) => {
    await new Promise((next) => setTimeout(next, at))
    return panel.sendGift(rose, 1)
  })
  await settle(500)
  expect((await Promise.all(taps)).map((result) => result !== null)).toEqual([true, false, true])
  expect(world.steps.filter((step) => step === 'sendGift')).toHaveLength(2)
})

describe('an old list', () => {
  test('does not bring back the balance of before a gift', async () => {
    const panel = giftPanelNotifierFor(PEER)
    let answerList = (_: object) => {}
    world.answers.set('giftsInfo', () => new Promise((resolve) => (answerList = resolve)))
    void panel.loadGifts()
    expect(await give(panel)).toBe('sent')
    answerList({
      beans: 100,
      giftGroupList: [{ giftList: [{ chatGiftId: 5 }] }, { giftList: [{ chatGiftId: 6 }] }],
    })
    await settle()
    expect(panel.state).toMatchObject({ beans: 90, isLoading: false })
    expect(panel.state.gifts.map(({ chatGiftId }) => chatGiftId)).toEqual([5, 6])
  })

  test('stays when a newer one cannot be loaded', async () => {
    const panel = giftPanelNotifierFor(PEER)
    world.answers.set('giftsInfo', () => ({ beans: 5, giftGroupList: [{ giftList: [{ chatGiftId: 5 }] }] }))
    await panel.loadGifts()
    world.answers.set('giftsInfo', refuse(400))
    await panel.loadGifts()
    expect(panel.state).toMatchObject({ beans: 5, error: expect.any(Error), gifts: [{ chatGiftId: 5 }] })
  })
})

test.each([
  ['999999999', 'friendId'],
  ['1000000000', 'robotId'],
  ['1100000000', 'robotId'],
  ['1100000001', 'friendId'],
])('%s is asked for as %s', async (peerId, key) => {
  await give(giftPanelNotifierFor(peerId))
  expect(world.bodies[0]).toMatchObject({ [key]: Number(peerId) })
})
