import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { handleLoginResult, publishLoginState } from '~/account/session/login'
import { logoutLocally } from '~/account/session/logout'
import { connection } from '~/core/connection'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Session } from '~/core/session'
import { userScope } from '~/core/userScope'
import { FakeImEngine, type FakeImOptions } from '~/platform/fake/FakeImEngine'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { IM_TOKEN_INVALID } from '~/platform/im'
import { IMManager, imManager } from './connection/IMManager'
import { conversationList } from './conversations/ConversationListNotifier'
import { eventBus } from './events/eventBus'
import { receiveMessage } from './receive/receiveMessage'
import { ImMessageSender } from './send/ImMessageSender'
import { isVoiceListened, markVoiceListened } from './voiceListened'

const api = vi.hoisted(() => ({ answers: new Map<string, (body: object) => unknown>() }))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: object }) => {
    const answer = api.answers.get(path)
    if (!answer) throw new Error(`no answer to ${path}`)
    return answer(body)
  },
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
vi.mock('~/navigation/navigation', () => ({ go: vi.fn() }))

const ME = 7
let engine: FakeImEngine

/** Logs in on a device of its own, with an engine that misbehaves as told. */
async function logIn(options: FakeImOptions = {}, userId = ME): Promise<void> {
  engine = new FakeImEngine({ userId: String(userId), ...options })
  installFakePlatform({ im: engine })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  await handleLoginResult(
    Session.make({ sessionId: `s${userId}`, userId, imToken: `t${userId}`, regComplete: true }),
  )
  // The manager lives as long as the app: each test gets a new app.
  Object.assign(imManager, { engine: null })
  imManager.onMessageReceived(receiveMessage)
}

const people = (userId: number) => ({ userId, nickname: `用户${userId}`, headPic: `${userId}.jpg` })
const rows = () =>
  conversationList().state.conversations.map(({ conversation, previewText }) => [
    conversation.targetId,
    previewText,
  ])
const unread = () =>
  conversationList().state.conversations.reduce((sum, { conversation }) => sum + conversation.unreadCount, 0)

beforeEach(() => {
  vi.useFakeTimers()
  api.answers.clear()
  api.answers.set('social/friend/chat/home', () => ({}))
  api.answers.set('social/friend/chat/userInfo', (body) => people((body as { friendId: number }).friendId))
})
afterEach(async () => {
  imManager.disconnect()
  userScope.end()
  publishLoginState(null, false)
  await vi.runOnlyPendingTimersAsync()
  vi.useRealTimers()
})

describe('the connection', () => {
  const connect = async () => {
    const connected = imManager.connect()
    await vi.advanceTimersByTimeAsync(60_000)
    return connected
  }

  test('replaces a refused token, at most three times', async () => {
    await logIn({ tokens: ['fresh'] })
    api.answers.set('user/acct/data/updateImToken', () => ({ imToken: 'fresh' }))
    expect(await connect()).toBe(true)
    expect(KeyValueStore.current.readString('im_token')).toBe('fresh')
    expect(connection.tokenRetryCount).toBe(0)

    imManager.disconnect()
    engine.fail('connect', IM_TOKEN_INVALID, 20)
    const before = engine.calls('connect').length
    expect(await connect()).toBe(false)
    // Three refreshes; the two attempts that remain ask once each.
    expect(engine.calls('connect').length - before).toBe(6)
  })

  test('is made once for all who ask, and tries again after a lost answer', async () => {
    await logIn()
    const held = engine.hold('connect')
    const asked = Promise.all([imManager.connect(), imManager.connect()])
    await vi.advanceTimersByTimeAsync(10_000)
    held.lose()
    await vi.advanceTimersByTimeAsync(20_000)
    expect(await asked).toEqual([true, true])
  })

  test('that a logout overtakes stores nothing and connects nobody', async () => {
    await logIn({ tokens: ['fresh'] })
    let refresh = (_: object) => {}
    api.answers.set('user/acct/data/updateImToken', () => new Promise((done) => (refresh = done)))
    const connected = imManager.connect()
    await vi.advanceTimersByTimeAsync(100)
    await logoutLocally()
    const asked = engine.calls('connect').length
    refresh({ imToken: 'fresh' })
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await connected).toBe(false)
    expect(engine.calls('connect')).toHaveLength(asked)
    expect(KeyValueStore.current.read('im_token')).toBeNull()
  })

  test('without an engine gives failure values, never an error', async () => {
    const manager = new IMManager()
    expect(await manager.getTotalUnreadCount()).toBeNull()
    expect(await manager.clearUnreadCount('8')).toBe(false)
    expect(await manager.getLocalMessage(1)).toEqual({ code: -2, message: null })
  })
})

describe('commands', () => {
  const ban = { msgId: '1', msgType: 'Event', data: { eventCode: 'BanUser', context: { toast: '封禁' } } }
  const call = { msgId: '2', msgType: 'Event', data: { eventCode: 'NetCallReceive', context: { callId: 5 } } }

  test('of the service run, those of a user only for calls and gifts', async () => {
    await logIn()
    await Promise.all([imManager.connect(), vi.advanceTimersByTimeAsync(1000)])
    const seen: unknown[] = []
    const { signal } = userScope
    eventBus.subscribe('BanUser', ({ toast }) => seen.push(toast), { signal })
    eventBus.subscribe('NetCallReceive', ({ callId }) => seen.push(callId), { signal })
    engine.receiveCommand([ban, call], '9')
    await vi.advanceTimersByTimeAsync(1)
    expect(seen).toEqual([5])
    engine.receiveCommand([ban], 'system')
    await vi.advanceTimersByTimeAsync(1)
    expect(seen).toEqual([5, '封禁'])
  })
})

describe('sending', () => {
  test('a late answer still marks the message sent, unless it is being sent again', async () => {
    await logIn()
    await Promise.all([imManager.connect(), vi.advanceTimersByTimeAsync(1000)])
    const sentIds: string[] = []
    eventBus.subscribe('messageSend', ({ localId }) => sentIds.push(localId), { signal: userScope.signal })
    const sender = new ImMessageSender('8')
    for (const again of [false, true]) {
      const held = engine.hold('send')
      const message = sender.create('Text', '在吗')!
      const first = sender.send(message, `id-${again}`)
      await vi.advanceTimersByTimeAsync(5000)
      expect(await first).toMatchObject({ code: -2, message: { status: 'failed', localId: `id-${again}` } })
      if (again) void sender.send(message, `id-${again}`)
      held.release()
      await vi.advanceTimersByTimeAsync(1000)
    }
    expect(sentIds).toEqual(['id-false', 'id-true'])
  })

  test('carries the own card and the way back to the sender', async () => {
    await logIn()
    await Promise.all([imManager.connect(), vi.advanceTimersByTimeAsync(1000)])
    const { message } = await new ImMessageSender('8').sendByType('Text', '早安')
    expect(message).toMatchObject({
      status: 'sent',
      userInfo: { sender: { userId: ME }, receiver: { userId: 8 } },
    })
    expect(engine.sent[0]?.push?.data).toBe('{"touchType":"PrivateChat","touchValue":"7"}')
  })
})

describe('the conversation list', () => {
  const open = async () => {
    void imManager.connect()
    await vi.advanceTimersByTimeAsync(1000)
    void conversationList().ensureLoaded()
    await vi.advanceTimersByTimeAsync(1000)
  }

  test('orders notices first, names people and hides the service account with its unread count', async () => {
    await logIn()
    await Promise.all([imManager.connect(), vi.advanceTimersByTimeAsync(1000)])
    engine.receive({ targetId: 'systemNoticeSender', senderUserId: 'system', content: '[]', sentTime: 1000 })
    engine.receive({ targetId: '8', content: '早安', sentTime: 2000 })
    engine.receive({ targetId: '9', content: '晚安', sentTime: 3000 })
    engine.receive({ targetId: 'sd_admin', senderUserId: 'sd_admin', content: '内部', sentTime: 4000 })
    await open()
    expect(rows()).toEqual([
      ['systemNoticeSender', '系统通知'],
      ['9', '晚安'],
      ['8', '早安'],
    ])
    expect(conversationList().state.conversations[1]?.peer?.nickname).toBe('用户9')
    expect(conversationList().state.unreadTotal).toBe(3)
  })

  test('keeps what it shows when the store does not answer', async () => {
    await logIn()
    await open()
    engine.receive({ targetId: '8', content: '早安' })
    await vi.advanceTimersByTimeAsync(1000)
    engine.fail('getConversations', 33001, 2)
    void conversationList().ensureLoaded(true)
    await vi.advanceTimersByTimeAsync(1000)
    expect(rows()).toEqual([['8', '早安']])
    expect(conversationList().state).toMatchObject({ loading: false, error: expect.any(String) })
  })

  test('a removal during a load is final, and a refused one leaves the history', async () => {
    await logIn()
    await open()
    engine.receive({ targetId: '8', content: '早安' })
    await vi.advanceTimersByTimeAsync(1000)
    engine.fail('removeConversation', 33001)
    expect(await conversationList().deleteConversation('8')).toBe(false)
    expect(engine.calls('clearMessages')).toHaveLength(0)
    const held = engine.hold('getConversations')
    void conversationList().ensureLoaded(true)
    await vi.advanceTimersByTimeAsync(100)
    const removed = conversationList().deleteConversation('8')
    await vi.advanceTimersByTimeAsync(100)
    held.release()
    await vi.advanceTimersByTimeAsync(1000)
    expect(await removed).toBe(true)
    expect(rows()).toEqual([])
  })

  test('reads a burst in pages, one message by itself', async () => {
    await logIn()
    await open()
    const reads = () => [engine.calls('getConversation').length, engine.calls('getConversations').length]
    const before = reads()
    engine.receive({ targetId: '100', content: '早安' })
    await vi.advanceTimersByTimeAsync(1000)
    expect(reads()).toEqual([before[0]! + 1, before[1]])
    for (let i = 0; i < 120; i++) {
      engine.receive({ targetId: String(101 + i), content: `消息${i}`, sentTime: Date.now() + i })
    }
    await vi.advanceTimersByTimeAsync(1000)
    expect(rows()).toHaveLength(121)
    expect(engine.calls('getConversation').length).toBeLessThan(15)
  })

  test('of one user never reaches the next', async () => {
    await logIn()
    await open()
    const first = conversationList()
    imManager.doNotDisturbIds = new Set(['8'])
    await markVoiceListened(1)
    engine.receive({ targetId: '8', content: '秘密' })
    const held = engine.hold('getConversation')
    await vi.advanceTimersByTimeAsync(10)
    await logoutLocally()
    expect(engine.status).not.toBe('connected')
    await handleLoginResult(Session.make({ sessionId: 's11', userId: 11, regComplete: true }))
    expect([imManager.isDoNotDisturb('8'), isVoiceListened(1)]).toEqual([false, false])
    await logIn({}, 11)
    held.release()
    await open()
    expect(first).not.toBe(conversationList())
    expect(rows()).toEqual([])
  })

  test.each([1, 2, 3, 4, 5])('loses and doubles nothing on a bad day (%i)', async (seed) => {
    await logIn({
      seed,
      answers: { lose: 0.05, delay: 300, double: 0.1, reorder: 0.2 },
      deliveries: { delay: 200, double: 0.2, reorder: 0.3 },
    } as FakeImOptions)
    void imManager.connect()
    await vi.advanceTimersByTimeAsync(60_000)
    const seen: string[] = []
    eventBus.subscribe('privateMessage', ({ summary }) => seen.push(summary), { signal: userScope.signal })
    for (let i = 0; i < 200; i++) {
      engine.receive({ targetId: String(100 + (i % 20)), content: `消息${i}`, sentTime: Date.now() + i })
      if (i % 10 === 0) await vi.advanceTimersByTimeAsync(20)
    }
    await vi.advanceTimersByTimeAsync(120_000)
    void conversationList().ensureLoaded(true)
    await vi.advanceTimersByTimeAsync(60_000)
    expect(new Set(seen).size).toBe(200)
    expect(rows()).toHaveLength(20)
    expect(unread()).toBe(200)
    for (const [targetId, text] of rows()) expect(text).toBe(`消息${180 + Number(targetId) - 100}`)
  })
})
