import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { handleLoginResult, publishLoginState } from '~/account/session/login'
import { logoutLocally } from '~/account/session/logout'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Session } from '~/core/session'
import { userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { eventBus } from '~/im/events/eventBus'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { ExpressionAnimationBean } from '~/im/models/contents'
import { IntimateBean } from '~/im/payloads/noticePayloads'
import { receiveMessage } from '~/im/receive/receiveMessage'
import { ApiError } from '~/net/ApiError'
import { FakeImEngine } from '~/platform/fake/FakeImEngine'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { MessageDetailModel } from './models/MessageDetailModel'
import { SendMsgBean } from './models/SendMsgBean'
import type { ChatDetailNotifier } from './state/ChatDetailNotifier'
import type { ChatEffect } from './state/ChatDetailState'
import { chatDetail } from './state/chatDetail'

/** The way of each message: "upload", the path's last word, "im". */
const way = vi.hoisted(() => ({
  steps: [] as string[],
  bodies: [] as Record<string, unknown>[],
  upload: (): string | null => 'user/message/7/file',
  answers: new Map<string, (body: object) => unknown>(),
}))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: Record<string, unknown> }) => {
    const name = path.split('/').at(-1) ?? ''
    if (name.startsWith('send')) {
      way.steps.push(name)
      way.bodies.push(body)
    }
    const answer = way.answers.get(name)
    if (!answer) throw new Error(`no answer to ${path}`)
    return answer(body)
  },
}))
vi.mock('~/media/upload/ObjectStorageUploader', () => ({
  ObjectStorageUploader: class {
    async uploadFile() {
      way.steps.push('upload')
      return way.upload()
    }
  },
}))
const toast = vi.hoisted(() => vi.fn())
vi.mock('~/ui/feedback/toast', () => ({ showToast: toast }))
vi.mock('~/navigation/navigation', () => ({ go: vi.fn() }))

const ME = 7
const PEER = '8'
const ROBOT = '1000000001'
let engine: FakeImEngine
let effects: ChatEffect[]

const refuse =
  (code: number, message = '', data = {}) =>
  () => {
    throw new ApiError(code, message, data)
  }
const detail = (fields: Partial<MessageDetailModel> = {}) =>
  MessageDetailModel.write(
    MessageDetailModel.make({
      user: ChatUser.make({ userId: ME, nickname: '我', vip: true }),
      friendUser: ChatUser.make({ userId: 8, nickname: '她' }),
      ...fields,
    }),
  )
const allow =
  (fields: Partial<SendMsgBean> = {}) =>
  () =>
    SendMsgBean.write(SendMsgBean.make(fields))

async function open(targetId = PEER): Promise<ChatDetailNotifier> {
  const chat = chatDetail(targetId)
  chat.subscribe(() => {})
  chat.effects.listen((effect) => effects.push(effect))
  await settle()
  return chat
}
const settle = (ms = 50) => vi.advanceTimersByTimeAsync(ms)

const look = (message: ChatMessage | undefined) =>
  message && [message.status ?? message.sdkMessage?.sentStatus, message.failType]
const last = (chat: ChatDetailNotifier) => chat.state.messages.at(-1) as ChatMessage
const stored = (targetId = PEER) => engine.store.history('private', targetId, 0, 1000)

async function logIn(userId = ME, sex = 'Male'): Promise<void> {
  await handleLoginResult(
    Session.make({ sessionId: `s${userId}`, userId, imToken: `t${userId}`, regComplete: true, sex }),
  )
}

beforeEach(async () => {
  vi.useFakeTimers()
  toast.mockClear()
  effects = []
  way.steps = []
  way.bodies = []
  way.upload = () => 'user/message/7/file'
  way.answers.clear()
  way.answers.set('basic', () => detail())
  way.answers.set('home', () => ({}))
  way.answers.set('initMsg', () => null)
  for (const name of ['sendMsg', 'sendPic', 'sendVoice', 'sendDice', 'sendFinger']) {
    way.answers.set(name, allow({ msgId: `m-${name}` }))
  }
  engine = new FakeImEngine({ userId: String(ME) })
  const send = engine.send.bind(engine)
  engine.send = (...args) => {
    way.steps.push('im')
    return send(...args)
  }
  installFakePlatform({ im: engine })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  await logIn()
  Object.assign(imManager, { engine: null })
  imManager.onMessageReceived(receiveMessage)
  const connected = imManager.connect()
  await settle(1000)
  await connected
})
afterEach(async () => {
  imManager.disconnect()
  userScope.end()
  publishLoginState(null, false)
  await vi.runOnlyPendingTimersAsync()
  vi.useRealTimers()
})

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

describe('a message goes through its stages, and after a failure on from the one that failed', () => {
  const cases = Object.entries(kinds).flatMap(([name, { way }]) => [
    [name, 'nothing'] as const,
    ...way.map((stage) => [name, stage] as const),
  ])
  test.each(cases)('%s, %s fails', async (name, stage) => {
    const { to = PEER, send, way: whole } = kinds[name]!
    const chat = await open(to)
    const answer = way.answers.get(stage)
    if (stage === 'upload') way.upload = () => null
    else if (stage === 'im') engine.fail('send', 30003)
    else if (answer) way.answers.set(stage, refuse(501))

    send(chat)
    const { localId } = last(chat)
    expect(look(last(chat))).toEqual(['sending', null])
    await settle()
    const failedAt = whole.indexOf(stage)
    if (failedAt >= 0) {
      expect(way.steps).toEqual(whole.slice(0, failedAt + 1))
      const failType = FAIL_TYPES[stage] ?? 'WEB'
      expect(look(last(chat))).toEqual(['failed', failType])
      expect(
        stored(to).map(({ sentStatus, localExtra }) => [sentStatus, JSON.parse(localExtra)]),
      ).toMatchObject([['failed', { MSG_FAIL_TYPE: failType }]])

      way.steps = []
      way.upload = () => 'user/message/7/file'
      if (answer) way.answers.set(stage, answer)
      chat.resendMessage(last(chat))
      chat.resendMessage(last(chat))
      expect(look(last(chat))).toEqual(['sending', null])
      await settle()
      expect(way.steps).toEqual(whole.slice(failedAt))
    } else expect(way.steps).toEqual(whole)

    expect(chat.state.messages.map((message) => message.localId)).toEqual([localId])
    expect(look(last(chat))).toEqual(['sent', null])
    expect(stored(to).map(({ sentStatus }) => sentStatus)).toEqual(['sent'])
    expect(engine.sent).toHaveLength(whole.includes('im') ? 1 : 0)
  })

  test('also after the app was closed in between', async () => {
    way.answers.set('sendPic', refuse(501))
    const chat = await open()
    chat.sendPicture('a.jpg', 30, 40)
    await settle()
    userScope.end()
    const again = await open()
    expect(look(last(again))).toEqual(['failed', 'WEB'])
    way.steps = []
    way.answers.set('sendPic', allow())
    again.resendMessage(last(again))
    await settle()
    expect(way.steps).toEqual(['sendPic', 'im'])
    expect(stored()).toHaveLength(1)
  })
})

describe('the word of the service', () => {
  test('changes a text, and travels with the message', async () => {
    way.answers.set('sendMsg', allow({ newContent: '**', presentCash: '0.1', msgId: 'm1' }))
    const chat = await open()
    chat.sendChatText('笨蛋', 4)
    await settle()
    expect(way.bodies).toEqual([{ friendId: 8, content: '笨蛋', replyId: 4 }])
    expect(last(chat)).toMatchObject({ content: '**', business: { presentCash: '0.1', msgId: 'm1' } })
    expect(engine.sent[0]?.content).toEqual({ kind: 'text', text: '**' })
    expect(JSON.parse(engine.sent[0]?.extra ?? '')).toMatchObject({
      nickname: '我',
      msgId: 'm1',
      targetUserObj: { presentCash: '0.1', nickname: '她' },
    })
  })

  test('can keep a text from the peer, even when the store refuses it', async () => {
    way.answers.set('sendMsg', allow({ resultCode: 'Only' }))
    const chat = await open()
    chat.sendChatText('加我')
    await settle()
    engine.fail('insert', 30001)
    chat.sendChatText('加我呀')
    await settle()
    expect(chat.state.messages.map(look)).toEqual([
      ['sent', null],
      ['sent', null],
    ])
    expect(engine.sent).toEqual([])
    expect(stored()).toHaveLength(1)
  })

  const bubble = { goldExpendBubbleContent: '充值', goldExpendBubbleTime: '5' }
  const shown = { kind: 'goldExpendBubble', content: '充值', seconds: 5 }
  test.each([
    [1001, '', bubble, [shown, { kind: 'rechargeScene', scene: 0 }]],
    [1010, '', bubble, [shown]],
    [1010, '', { ...bubble, goldExpendBubbleTime: '0' }, []],
    [1011, '3', {}, [{ kind: 'rechargeScene', scene: 3 }]],
    [1011, 'abc', {}, [{ kind: 'rechargeScene', scene: 0 }]],
    [1020, '认证', {}, [{ kind: 'sendError', error: expect.objectContaining({ message: '认证' }) }]],
    [2502, '', {}, [{ kind: 'needAiChatPay' }]],
    [501, '', bubble, []],
  ])('refuses with %i "%s"', async (code, message, data, expected) => {
    way.answers.set('sendMsg', refuse(code, message, data))
    const chat = await open()
    chat.sendChatText('你好')
    await settle()
    expect(effects).toEqual(expected)
  })

  test('puts the offers into the chat when a first text finds no coins, never for a resend or picture', async () => {
    way.answers.set('basic', () => detail({ user: ChatUser.make({ userId: ME }), msgFee: 5 }))
    way.answers.set('sendMsg', refuse(1001))
    way.answers.set('sendPic', refuse(1001))
    const chat = await open()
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
    const chat = await open()
    way.answers.set('sendMsg', refuse(501))
    chat.setPendingQuote(ChatQuoteInfo.make({ quoteType: 'Post', postId: 5 }))
    chat.sendChatText('一')
    chat.sendChatText('二')
    await settle()
    way.answers.set('sendMsg', allow())
    chat.resendMessage(chat.state.messages[0]!)
    await settle()
    const quotes = way.bodies.map(({ content, quoteType, postId }) => [content, quoteType, postId])
    expect(quotes).toEqual([
      ['一', 'Post', 5],
      ['二', undefined, undefined],
      ['一', 'Post', 5],
    ])
    expect(chat.state.messages[0]?.business.quoteInfo?.postId).toBe(5)
  })

  test('that is answered after its time turns to sent after all, but for a resend', async () => {
    const chat = await open()
    const held = engine.hold('send')
    chat.sendChatText('你好')
    await settle(5100)
    expect(look(last(chat))).toEqual(['failed', 'IM'])
    expect(toast).toHaveBeenCalledWith('网络不稳定，发送超时~')
    held.release()
    await settle()
    expect(look(last(chat))).toEqual(['sent', null])
    expect(JSON.parse(stored()[0]?.localExtra ?? '')).toEqual({})
  })

  test('without a connection says so', async () => {
    const chat = await open()
    engine.setStatus('networkUnavailable')
    chat.sendChatText('你好')
    await settle()
    expect(toast).toHaveBeenCalledWith('当前连接不可用，请检查网络设置~')
    expect(look(last(chat))).toEqual(['failed', 'IM'])
  })

  test('goes on when the page closes, and only then the chat ends', async () => {
    let consent = (_: unknown) => {}
    way.answers.set('sendMsg', () => new Promise((done) => (consent = done)))
    const chat = chatDetail(PEER)
    const close = chat.subscribe(() => {})
    await settle()
    chat.sendChatText('你好')
    close()
    await settle(5000)
    expect(chatDetail(PEER)).toBe(chat)
    consent(allow()())
    await settle(500)
    expect(engine.sent).toHaveLength(1)
    await settle(1000)
    expect(chat.signal.aborted).toBe(true)
  })

  test.each(['upload', 'sendPic', 'im'])('ends with a logout during %s', async (stage) => {
    let answer = (_: unknown) => {}
    const late = () => new Promise((done) => (answer = done)) as never
    const held = stage === 'im' ? engine.hold('send') : null
    if (stage === 'upload') way.upload = late
    if (stage === 'sendPic') way.answers.set('sendPic', late)
    const chat = await open()
    chat.sendPicture('a.jpg', 1, 1)
    await settle()
    const steps = [...way.steps]
    await logoutLocally()
    await logIn(9)
    const next = await open()
    answer(stage === 'upload' ? 'key' : allow()())
    held?.release()
    await settle(6000)
    expect(way.steps).toEqual(steps)
    expect(next).not.toBe(chat)
    expect(next.state.messages.filter(({ localId }) => localId === last(chat).localId)).toEqual([])
    expect(toast).not.toHaveBeenCalled()
  })
})

describe('the open chat', () => {
  const write = async (count: number) => {
    for (let i = 0; i < count; i++) {
      engine.receive({
        targetId: PEER,
        content: `${i}`,
        sentTime: 1_000_000 + i * 1000,
        receivedStatus: 'read',
      })
    }
    await settle(2000)
  }
  const texts = (chat: ChatDetailNotifier) => chat.state.messages.map(({ content }) => content)

  test('reads its history page by page, down to the first message', async () => {
    await write(45)
    const chat = await open()
    expect(texts(chat)).toEqual(Array.from({ length: 20 }, (_, i) => `${25 + i}`))
    for (const [length, hasMore] of [
      [39, true],
      [45, false],
    ]) {
      const loading = chat.loadHistoryMessages()
      void chat.loadHistoryMessages()
      await settle()
      await loading
      expect([chat.state.messages.length, chat.state.hasMore]).toEqual([length, hasMore])
    }
    expect(texts(chat)).toEqual(Array.from({ length: 45 }, (_, i) => `${i}`))
    const asked = engine.calls('getHistory').length
    await chat.loadHistoryMessages()
    expect(engine.calls('getHistory')).toHaveLength(asked)
  })

  test('keeps what comes and goes while the first page is read', async () => {
    await write(3)
    const held = engine.hold('getHistory')
    const chat = await open()
    engine.receive({ targetId: PEER, content: 'new' })
    chat.sendChatText('mine')
    await settle()
    held.release()
    await settle()
    expect(texts(chat)).toEqual(['0', '1', '2', 'new', 'mine'])
  })

  test('that was opened without a connection is completed when it comes', async () => {
    await write(3)
    engine.fail('getHistory', 33001)
    way.answers.set('basic', refuse(501))
    engine.setStatus('unconnected')
    const chat = await open()
    expect(chat.state).toMatchObject({ messages: [], detail: null, isLoading: false })
    way.answers.set('basic', () => detail())
    engine.setStatus('connected')
    await settle()
    expect(texts(chat)).toEqual(['0', '1', '2'])
    expect(chat.state.detail?.friendUser.nickname).toBe('她')
  })

  test('does not take a failed read for the end of the history', async () => {
    await write(30)
    const chat = await open()
    engine.fail('getHistory', 33001)
    await chat.loadHistoryMessages()
    expect(chat.state).toMatchObject({ hasMore: true, isLoadingMore: false })
    await chat.loadHistoryMessages()
    expect(chat.state.messages).toHaveLength(30)
  })

  test('takes a message once, of this chat only, and marks it read', async () => {
    const chat = await open()
    const before = engine.calls('clearUnread').length
    const message = engine.receive({ targetId: PEER, content: 'hello' })
    await settle()
    engine.onMessageReceived?.({ ...message }, { count: 0, offline: false })
    engine.receive({ targetId: '9', content: 'elsewhere' })
    await settle(200)
    expect(texts(chat)).toEqual(['hello'])
    expect(engine.calls('clearUnread').length).toBeGreaterThan(before)
  })

  test('celebrates a higher level for ten seconds, and no lower one', async () => {
    const intimate = IntimateBean.make({ intimateLevel: 3, intimateNum: 90, relationId: 'r' })
    way.answers.set('basic', () => detail({ intimate }))
    const chat = await open()
    const change = (intimateLevel: number, userIds = [ME, 8]) =>
      eventBus.publish('IntimateChange', IntimateBean.make({ intimateLevel, intimateNum: 100, userIds }))
    change(4, [ME, 9])
    change(2)
    expect(chat.state.detail?.intimate).toMatchObject({ intimateLevel: 2, intimateNum: 100, relationId: 'r' })
    expect(effects).toEqual([])
    change(5)
    expect(chat.state).toMatchObject({ showLevelUpBanner: true, levelUpText: '恭喜亲密等级升级至Lv.5' })
    expect(effects.map(({ kind }) => kind)).toEqual(['levelUpFullScreen'])
    await settle(10_000)
    expect(chat.state.showLevelUpBanner).toBe(false)
  })

  test('with a companion that was taken off still shows what was said', async () => {
    engine.receive({ targetId: ROBOT, content: '再见' })
    way.answers.set('basic', refuse(2501))
    const chat = await open(ROBOT)
    expect(chat.state).toMatchObject({ error: 'AI_OFFLINE', isLoading: false, detail: null })
    expect(texts(chat)).toEqual(['再见'])
  })
})
