// Imported first: puts stand-ins in place of modules that the others load.
import '../testChat'

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { logoutLocally } from '~/account/session/logout'
import { buildSettings } from '~/core/buildSettings'
import { moments } from '~/core/moments'
import { connectShell } from '~/core/shell'
import { sleep } from '~/core/signals'
import { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import * as shrinking from '~/media/pictures/compressImageToJpeg'
import * as picker from '~/media/pictures/pickImages'
import { TransportError } from '~/net/TransportError'
import { platform } from '~/platform/current'
import type { FakeFiles } from '~/platform/fake/FakeFiles'
import { IM_PEER_BLOCKED } from '~/platform/im'
import { customContent } from '~/testing/messages'
import * as toast from '~/ui/feedback/toast'
import { ChatPageActions } from '../page/ChatPageActions'
import type { ChatInput } from '../page/input/ChatInput'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { chatDetail } from '../state/chatDetail'
import {
  allow,
  describeChat,
  last,
  logIn,
  ME,
  openChat,
  PEER,
  ROBOT,
  refuse,
  settle,
  storedWith,
  world,
} from '../testChat'

const look = (message: ChatMessage | undefined) =>
  message && [message.sdkMessage.sentStatus, message.failType]

const emoji = (name: string) => ExpressionAnimationBean.make({ expressionId: name, name })
const kinds: Record<string, { to?: string; send(chat: ChatDetailNotifier): unknown; way: string[] }> = {
  text: { send: (chat) => chat.sendChatText(' 你好 '), way: ['sendMsg', 'im'] },
  picture: { send: (chat) => chat.sendPicture('a.jpg', 30, 40), way: ['upload', 'sendPic', 'im'] },
  voice: { send: (chat) => chat.sendVoice('a.m4a', 5), way: ['upload', 'sendVoice', 'im'] },
  dice: { send: (chat) => chat.sendAnimatedEmoji(emoji('[骰子]')), way: ['sendDice', 'im'] },
  'finger guess': { send: (chat) => chat.sendAnimatedEmoji(emoji('[猜拳]')), way: ['sendFinger', 'im'] },
  'animated emoji': { send: (chat) => chat.sendAnimatedEmoji(emoji('[爱心]')), way: ['im'] },
  'text to a companion': { to: ROBOT, send: (chat) => chat.sendChatText('你好'), way: ['sendMsg'] },
  'picture to a companion': {
    to: ROBOT,
    send: (chat) => chat.sendPicture('a.jpg', 30, 40),
    way: ['upload', 'sendPic'],
  },
  'voice to a companion': {
    to: ROBOT,
    send: (chat) => chat.sendVoice('a.m4a', 5),
    way: ['upload', 'sendVoice'],
  },
}
const FAIL_TYPES: Record<string, string> = { upload: 'UPLOAD', im: 'IM' }

test.each([
  [12_000, ['sent', null]],
  [60_000, ['failed', 'UPLOAD']],
])(
  'a photo whose upload loses the line for %i ms is %o, and what was written after it waits',
  async (ms, end) => {
    const chat = await openChat()
    const isBack = performance.now() + ms
    world.upload = () => {
      if (performance.now() < isBack) throw new TransportError('connectionError')
      return 'user/message/7/file'
    }
    chat.sendPicture('a.jpg', 30, 40)
    chat.sendChatText('看到了吗')
    const photo = () => look(chat.state.messages[0]!)
    await settle(11_000)
    expect([photo(), world.engine.sent.length]).toEqual([['sending', null], 0])
    await settle(5000)
    expect([photo(), look(last(chat))]).toEqual([end, ['sent', null]])
  },
)

test.each([
  ['sent', { path: 'small.jpg', width: 30, height: 40 }, 1, []],
  ['missed', null, 0, [['图片无法读取，请换一张']]],
])(
  'a chosen photo is %s also when its chat was closed before it was small enough',
  async (_, small, sent, told) => {
    vi.spyOn(picker, 'pickOneImage').mockResolvedValue('large.jpg')
    vi.spyOn(shrinking, 'compressImageToJpeg').mockImplementation(async () => {
      await sleep(4000)
      return small
    })
    const say = vi.spyOn(toast, 'showToast')
    const page = new AbortController()
    const chat = chatDetail(PEER)
    const close = chat.subscribe(() => {})
    new ChatPageActions(chat, {} as ChatInput, '', page.signal).sendPicture()
    await settle()
    close()
    page.abort()
    await settle(5000)
    expect([world.engine.sent.length, say.mock.calls]).toEqual([sent, told])
  },
)

test('a message is paid for once the device has it', async () => {
  const chat = await openChat()
  const storing = world.engine.hold('insert')
  chat.sendChatText('你好')
  await settle(1000)
  expect([chat.state.messages.length, world.steps]).toEqual([1, []])
  storing.release()
  await settle()
  expect(world.steps).toEqual(['sendMsg', 'im'])
})

describe('a message goes through its stages, and after a failure on from the one that failed', () => {
  const cases = Object.entries(kinds).flatMap(([name, { way }]) => [
    [name, 'nothing'] as const,
    ...way.map((stage) => [name, stage] as const),
  ])
  test.each(cases)('%s, %s fails', async (name, stage) => {
    const { to = PEER, send, way: whole } = kinds[name]!
    const chat = await openChat(to)
    const answer = world.answers.get(stage)
    if (stage === 'upload') world.upload = () => null
    else if (stage === 'im') world.engine.fail('send', 30003)
    else if (answer) world.answers.set(stage, refuse(501))

    send(chat)
    const { localId } = last(chat)
    expect(look(last(chat))).toEqual(['sending', null])
    await settle()
    const failedAt = whole.indexOf(stage)
    if (failedAt >= 0) {
      expect(world.steps).toEqual(whole.slice(0, failedAt + 1))
      const failType = FAIL_TYPES[stage] ?? 'WEB'
      expect(look(last(chat))).toEqual(['failed', failType])
      expect(
        storedWith(to).map(({ sentStatus, localExtra }) => [sentStatus, JSON.parse(localExtra)]),
      ).toMatchObject([['failed', { MSG_FAIL_TYPE: failType }]])
      expect((platform.files as FakeFiles).kept.size).toBe(stage === 'upload' ? 1 : 0)

      world.steps = []
      world.upload = () => 'user/message/7/file'
      if (answer) world.answers.set(stage, answer)
      chat.resendMessage(last(chat))
      chat.resendMessage(last(chat))
      expect(look(last(chat))).toEqual(['sending', null])
      await settle()
      expect(world.steps).toEqual(whole.slice(failedAt))
    } else expect(world.steps).toEqual(whole)

    // Companions have checks of their own.
    expect(world.bodies.filter((body) => 'robotId' in body !== (to === ROBOT))).toEqual([])
    expect(chat.state.messages.map((message) => message.localId)).toEqual([localId])
    expect(look(last(chat))).toEqual(['sent', null])
    expect(storedWith(to).map(({ sentStatus }) => sentStatus)).toEqual(['sent'])
    expect(world.engine.sent).toHaveLength(whole.includes('im') ? 1 : 0)
  })

  test('also after the app was closed in between', async () => {
    world.answers.set('sendPic', refuse(501))
    const chat = await openChat()
    chat.sendPicture('a.jpg', 30, 40)
    await settle()
    await logIn()
    const again = await openChat()
    expect(look(last(again))).toEqual(['failed', 'WEB'])
    expect(contentOf(last(again), 'Pic')).toMatchObject({ width: 30, height: 40 })
    world.steps = []
    world.answers.set('sendPic', allow())
    again.resendMessage(last(again))
    await settle()
    expect(world.steps).toEqual(['sendPic', 'im'])
    expect(storedWith()).toHaveLength(1)
  })
})

describe('a message that the service is slow to accept', () => {
  let accept: () => void
  beforeEach(() => {
    world.answers.set('sendMsg', () => new Promise((done) => (accept = () => done(allow()()))))
  })

  test('waits in the store until then', async () => {
    const chat = await openChat()
    chat.sendChatText('你好')
    await settle(2000)
    expect(storedWith()).toHaveLength(1)
    expect(look(last(chat))).toEqual(['sending', null])
    accept()
    await settle()
    expect(look(last(chat))).toEqual(['sent', null])
    expect(storedWith().map(({ sentStatus }) => sentStatus)).toEqual(['sent'])
  })

  test('can be sent again when the app was closed meanwhile', async () => {
    const chat = await openChat()
    chat.sendChatText('你好')
    await settle(2000)
    await logIn()
    const again = await openChat()
    expect(again.state.messages.map(look)).toEqual([['failed', 'WEB']])
    expect(last(again).content).toBe('你好')
  })
})

test('a failure that reaches the store after the message was sent does not come back', async () => {
  const chat = await openChat()
  world.answers.set('sendMsg', refuse(501))
  const held = world.engine.hold('insert')
  chat.sendChatText('你好')
  await settle()
  world.answers.set('sendMsg', allow())
  chat.resendMessage(last(chat))
  await settle()
  held.release()
  await settle()
  expect(look(last(chat))).toEqual(['sent', null])
  expect(storedWith().map(({ sentStatus }) => sentStatus)).toEqual(['sent'])
})

describe('the word of the service', () => {
  test('changes a text, and travels with the message', async () => {
    world.answers.set('sendMsg', allow({ newContent: '**', presentCash: '0.1', msgId: 'm1' }))
    const chat = await openChat()
    chat.sendChatText('笨蛋', 4)
    await settle()
    expect(world.bodies).toEqual([
      { friendId: 8, content: '笨蛋', replyId: 4, localMsgId: last(chat).localId },
    ])
    expect(last(chat)).toMatchObject({ content: '**', business: { presentCash: '0.1', msgId: 'm1' } })
    expect(world.engine.sent[0]?.content).toEqual({ kind: 'text', text: '**' })
    expect(JSON.parse(world.engine.sent[0]?.extra ?? '')).toMatchObject({
      nickname: '我',
      msgId: 'm1',
      targetUserObj: { presentCash: '0.1', nickname: '她' },
    })
  })

  test('can keep a text from the peer, even when the store refuses it', async () => {
    world.answers.set('sendMsg', allow({ resultCode: 'Only' }))
    const chat = await openChat()
    chat.sendChatText('加我')
    await settle()
    world.engine.fail('insert', 30001)
    chat.sendChatText('加我呀')
    await settle()
    expect(chat.state.messages.map(look)).toEqual([
      ['sent', null],
      ['sent', null],
    ])
    expect(world.engine.sent).toEqual([])
    expect(storedWith()).toHaveLength(1)
  })

  const bubble = { goldExpendBubbleContent: '充值', goldExpendBubbleTime: '5' }
  const shown = { kind: 'goldExpendBubble', content: '充值', seconds: 5 }
  test.each([
    [1001, '', bubble, [shown, { kind: 'rechargeScene', scene: 0 }]],
    [1010, '', bubble, [shown]],
    [1010, '免费消息数已用完', { ...bubble, goldExpendBubbleTime: '0' }, [], '免费消息数已用完'],
    [1011, '3', {}, [{ kind: 'rechargeScene', scene: 3 }]],
    [1011, 'abc', {}, [{ kind: 'rechargeScene', scene: 0 }]],
    [1020, '认证', {}, [{ kind: 'sendError', error: expect.objectContaining({ message: '认证' }) }]],
    [2502, '', {}, [{ kind: 'needAiChatPay' }]],
    [501, '', bubble, []],
    [400, '对方已注销', {}, [], '对方已注销'],
  ])('refuses with %i "%s"', async (code, message, data, expected, words?: string) => {
    world.answers.set('sendMsg', refuse(code, message, data))
    connectShell({ toast: world.toast })
    const chat = await openChat()
    chat.sendChatText('你好')
    await settle()
    expect(world.effects).toEqual(expected)
    // What follows says it all, or else the service's words.
    expect(world.toast.mock.calls.map(([text]) => text)).toEqual(words ? [words] : [])
  })

  test.each([
    [1001, '金币不足', '金币不足'],
    [1010, '免费消息数已用完', '免费消息数已用完'],
    [1011, '3', '发送失败了'],
    [1020, '请先认证_认证后可以聊天', '请先认证'],
    [2502, '', '发送失败了'],
  ])('is read by who has left the chat by then: %i "%s"', async (code, message, words) => {
    world.answers.set('sendMsg', () => sleep(1000).then(refuse(code, message, bubble)))
    const chat = chatDetail(PEER)
    const leave = chat.subscribe(() => {})
    await settle()
    chat.sendChatText('你好')
    leave()
    await settle(2000)
    expect(world.toast.mock.calls).toEqual([[words]])
  })

  test('sells no coins to who is back from buying some, and tells of all else that has waited', async () => {
    const chat = chatDetail(PEER)
    chat.subscribe(() => {})
    await settle()
    for (const code of [1011, 2502]) {
      world.answers.set('sendMsg', refuse(code))
      chat.sendChatText('你好')
      await settle()
    }
    await moments.coinsBought.run()
    chat.effects.listen((effect) => world.effects.push(effect))
    expect(world.effects).toEqual([{ kind: 'needAiChatPay' }])
  })

  test('puts the offers into the chat when a first text finds no coins, never for a resend or picture', async () => {
    world.answers.set('basic', describeChat({ user: ChatUser.make({ userId: ME }), msgFee: 5 }))
    world.answers.set('sendMsg', refuse(1001))
    world.answers.set('sendPic', refuse(1001))
    const chat = await openChat()
    chat.sendChatText('你好')
    await settle()
    const notices = () => chat.state.messages.flatMap((one) => contentOf(one, 'SystemMessage')?.realTxt ?? [])
    expect(notices()).toEqual([
      '免费消息数已用完，对方设置5金币/条消息,点击右上角查看付费关系。立即充值继续聊天或做任务领金币。',
      '开通至尊VIP享聊天5折，立即开通享受优惠',
    ])
    chat.resendMessage(chat.state.messages[0]!)
    chat.sendPicture('a.jpg', 1, 1)
    await settle()
    expect(notices()).toHaveLength(2)
  })
})

describe('sending', () => {
  test('quotes a post once, and again with the resend of that message', async () => {
    const chat = await openChat()
    world.answers.set('sendMsg', refuse(501))
    chat.setPendingQuote(ChatQuoteInfo.make({ quoteType: 'Post', postId: 5 }))
    chat.sendChatText('一')
    chat.sendChatText('二')
    await settle()
    world.answers.set('sendMsg', allow())
    chat.resendMessage(chat.state.messages[0]!)
    await settle()
    const quotes = world.bodies.map(({ content, quoteType, postId }) => [content, quoteType, postId])
    expect(quotes).toEqual([
      ['一', 'Post', 5],
      ['二', undefined, undefined],
      ['一', 'Post', 5],
    ])
    expect(last(chat)).toMatchObject({ content: '一', business: { quoteInfo: { postId: 5 } } })
  })

  test('without an answer is no failure: the peer may have the message', async () => {
    const chat = await openChat()
    const held = world.engine.hold('send')
    chat.sendChatText('你好')
    await settle(60_000)
    expect(look(last(chat))).toEqual(['sending', null])
    held.release()
    await settle()
    expect(look(last(chat))).toEqual(['sent', null])
    expect(world.engine.sent).toHaveLength(1)
  })

  test.each([PEER, ROBOT])('waits for the messages before, but for none that hangs (to %s)', async (to) => {
    const chat = await openChat(to)
    world.answers.set('sendMsg', (body) => {
      const { content } = body as { content: string }
      return content === '一' ? new Promise(() => {}) : allow()()
    })
    for (const text of ['一', '二', '三']) chat.sendChatText(text)
    await settle(25_000)
    const statuses = () => chat.state.messages.map(({ sdkMessage }) => sdkMessage.sentStatus)
    expect(statuses()).toEqual(['sending', 'sending', 'sending'])
    await settle(10_000)
    expect(statuses()).toEqual(['failed', 'sent', 'sent'])
    expect(world.toast).toHaveBeenCalledWith('网络不稳定，发送超时~')
    // The first is asked for twice.
    expect([...new Set(world.bodies.map(({ content }) => content))]).toEqual(['一', '二', '三'])
  })

  const cut = () => {
    throw new TransportError('connectionError')
  }
  test.each([
    ['no answer comes', PEER, () => new Promise(() => {})],
    ['no answer comes', ROBOT, () => new Promise(() => {})],
    ['the line is cut', PEER, cut],
  ])('is asked for again, as the same one, when %s (to %s)', async (_, to, lose) => {
    const chat = await openChat(to)
    world.answers.set('sendMsg', () => (world.bodies.length > 1 ? allow()() : lose()))
    chat.sendChatText('在电梯里')
    await settle(17_000)
    expect(look(last(chat))).toEqual(['sent', null])
    const { localId } = last(chat) ?? expect.fail()
    expect(world.bodies.map(({ localMsgId }) => localMsgId)).toEqual([localId, localId])
  })

  test('is asked for again only by a tap where each request would cost coins', async () => {
    vi.spyOn(buildSettings, 'chargesOnce', 'get').mockReturnValue(false)
    const chat = await openChat()
    world.answers.set('sendMsg', () => (world.bodies.length > 1 ? allow()() : cut()))
    chat.sendChatText('在电梯里')
    await settle(17_000)
    expect([look(last(chat)), world.bodies.length]).toEqual([['failed', 'WEB'], 1])
    chat.resendMessage(last(chat) ?? expect.fail())
    await settle()
    expect([look(last(chat)), world.bodies.length]).toEqual([['sent', null], 2])
    world.answers.set('sendMsg', () => sleep(20_000).then(allow()))
    chat.sendChatText('等了很久')
    await settle(21_000)
    expect([look(last(chat)), world.bodies.length]).toEqual([['sent', null], 3])
  })

  test('has failed when the line stays dead, and the user reads so once', async () => {
    connectShell({ toast: world.toast })
    const chat = await openChat()
    world.answers.set('sendMsg', cut)
    chat.sendChatText('在山里')
    await settle(10_000)
    expect([look(last(chat)), world.toast.mock.calls]).toEqual([['sending', null], []])
    await settle(10_000)
    expect([look(last(chat)), world.toast.mock.calls]).toEqual([
      ['failed', 'WEB'],
      [['网络连接失败，请检查网络设置']],
    ])
  })

  test.each([
    ['sees the mark beside it', false, []],
    ['has left the chat', true, [['发送失败了']]],
  ])('of a photo fails when the line stays dead; whoever %s reads %o', async (_, isLeft, words) => {
    world.upload = cut
    const { path } = (platform.files as FakeFiles).create('a.jpg', new Blob(['photo']))
    const chat = chatDetail(PEER)
    const leave = chat.subscribe(() => {})
    await settle()
    chat.sendPicture(path, 30, 40)
    if (isLeft) leave()
    await settle(20_000)
    expect(look(last(chat))).toEqual(['failed', 'UPLOAD'])
    expect(world.toast.mock.calls).toEqual(words)
  })

  test('takes the place of the answers that a companion has suggested, also after the next start', async () => {
    const chat = await openChat(ROBOT)
    const types = () => chatDetail(ROBOT).state.messages.map(({ type }) => type)
    world.engine.receive({ targetId: ROBOT, content: customContent('AIChatTips', { tips1: '讲个故事吧' }) })
    await settle()
    expect(types()).toEqual(['AIChatTips'])
    chat.sendChatText('你好')
    await settle()
    expect(types()).toEqual(['Text'])
    expect(storedWith(ROBOT)).toHaveLength(1)

    // The companion may have answered before the service's own answer comes.
    world.answers.set('sendMsg', () => sleep(2000).then(allow()))
    chat.sendChatText('在吗')
    await settle(1000)
    world.engine.receive({ targetId: ROBOT, content: customContent('AIChatTips', { tips1: '晚安' }) })
    await settle(2000)
    expect(types()).toEqual(['Text', 'Text', 'AIChatTips'])
  })

  test.each([
    ['there is no connection', () => world.engine.setStatus('networkUnavailable'), '当前连接不可用'],
    ['the user has blocked the peer', () => world.engine.fail('send', IM_PEER_BLOCKED), '你已拉黑对方'],
    ['the service refuses', () => world.engine.fail('send', 1), '发送失败了'],
  ])('says why it fails when %s', async (_, hinder, reason) => {
    const chat = await openChat()
    hinder()
    chat.sendChatText('你好')
    await settle()
    expect(world.toast).toHaveBeenCalledWith(expect.stringContaining(reason))
    expect(look(last(chat))).toEqual(['failed', 'IM'])
  })

  test('goes on when the page closes, and only then the chat ends', async () => {
    let consent = (_: unknown) => {}
    world.answers.set('sendMsg', () => new Promise((done) => (consent = done)))
    const chat = chatDetail(PEER)
    const close = chat.subscribe(() => {})
    await settle()
    chat.sendChatText('你好')
    close()
    await settle(5000)
    expect(chatDetail(PEER)).toBe(chat)
    consent(allow()())
    await settle(500)
    expect(world.engine.sent).toHaveLength(1)
    await settle(1000)
    expect(chat.signal.aborted).toBe(true)
  })

  test.each([
    { name: 'uploaded', upload: 'user/message/7/file', stored: true, stays: false },
    { name: 'not uploaded', upload: null, stored: true, stays: true },
    { name: 'uploaded, but not stored', upload: 'a', stored: false, stays: true },
  ])('keeps the photo of an open chat, and afterwards only one that is needed again: $name', async (one) => {
    world.upload = () => one.upload
    if (!one.stored) world.engine.fail('changeMessage', 1)
    const files = platform.files as FakeFiles
    const { path } = files.create('a.jpg', new Blob(['photo']))
    const chat = chatDetail(PEER)
    const close = chat.subscribe(() => {})
    await settle()
    chat.sendPicture(path, 30, 40)
    await settle(5000)
    expect(files.exists(path)).toBe(true)
    close()
    await settle(5000)
    expect(chat.signal.aborted).toBe(true)
    expect([files.exists(path), files.kept.has(path)]).toEqual([one.stays, one.stays])
  })

  test.each(['upload', 'sendPic', 'im'])('ends with a logout during %s', async (stage) => {
    let answer = (_: unknown) => {}
    const late = () => new Promise((done) => (answer = done)) as never
    const held = stage === 'im' ? world.engine.hold('send') : null
    if (stage === 'upload') world.upload = late
    if (stage === 'sendPic') world.answers.set('sendPic', late)
    const chat = await openChat()
    chat.sendPicture('a.jpg', 1, 1)
    await settle()
    const steps = [...world.steps]
    await logoutLocally()
    await logIn(9)
    const next = await openChat()
    answer(stage === 'upload' ? 'key' : allow()())
    held?.release()
    await settle(6000)
    expect(world.steps).toEqual(steps)
    expect(next).not.toBe(chat)
    expect(next.state.messages.filter(({ localId }) => localId === last(chat).localId)).toEqual([])
    expect(world.toast).not.toHaveBeenCalled()
  })
})
