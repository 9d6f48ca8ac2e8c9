// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { describe, expect, test, vi } from 'vitest'
import { handleLoginResult } from '~/account/session/loginState'
import { logoutLocally } from '~/account/session/logout'
import { setAppForeground } from '~/core/appState'
import { imStatus } from '~/core/imStatus'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { BrowserImEngine } from '~/platform/browser/im/BrowserImEngine'
import { IM_OK, IM_TOKEN_INVALID } from '~/platform/im'
import { sessionOf } from '~/testing/sessions'
import { conversationList } from '../conversations/ConversationListNotifier'
import { start } from '../start'
import { logIn, ME, pass, rows, takePhone, world } from '../testMessaging'
import { IMManager, imManager } from './IMManager'

const connects = () => world.engine.calls('connect').length
const cuts = () => world.engine.calls('disconnect').length

describe('the connection', () => {
  test('replaces a refused token, at most three times', async () => {
    await takePhone({ tokens: ['fresh'] })
    world.answers.set('updateImToken', () => ({ imToken: 'fresh' }))
    await logIn()
    await pass(1000)
    expect(world.engine.status).toBe('connected')
    expect(KeyValueStore.current.readString('im_token')).toBe('fresh')

    imManager.disconnect()
    world.engine.fail('connect', IM_TOKEN_INVALID, 20)
    const before = connects()
    const connected = imManager.connect()
    await pass(4000)
    expect(await connected).toBe(false)
    // The first attempt refreshes the token three times; the other two attempts connect once each.
    expect(connects() - before).toBe(6)
  })

  test('comes back when the token runs out while it stands', async () => {
    await takePhone({ tokens: [`t${ME}`, 'fresh'] })
    world.answers.set('updateImToken', () => ({ imToken: 'fresh' }))
    await logIn()
    await pass(1000)
    world.engine.fail('connect', IM_TOKEN_INVALID)
    world.engine.setStatus('tokenIncorrect')
    await pass(1000)
    expect(world.engine.status).toBe('connected')
    expect(KeyValueStore.current.readString('im_token')).toBe('fresh')
  })

  test('asks for a new token until the service of the tokens is back', async () => {
    await takePhone({ tokens: ['fresh'] })
    await logIn()
    await pass(120_000)
    expect(world.engine.status).toBe('tokenIncorrect')
    world.answers.set('updateImToken', () => ({ imToken: 'fresh' }))
    await pass(60_000)
    expect(world.engine.status).toBe('connected')

    world.answers.delete('updateImToken')
    world.engine.fail('connect', IM_TOKEN_INVALID, 3)
    world.engine.setStatus('tokenIncorrect')
    await pass(5000)
    world.answers.set('updateImToken', () => ({ imToken: 'fresh' }))
    void moments.networkBack.run()
    await pass(500)
    expect(world.engine.status).toBe('connected')
  })

  test('comes when the code of the engine does, however late', async () => {
    await takePhone()
    const createImEngine = vi.spyOn(world.platform, 'createImEngine')
    createImEngine.mockRejectedValue(new TypeError('Failed to fetch dynamically imported module'))
    await logIn()
    await pass(120_000)
    expect(imStatus.state).not.toBe('connected')
    createImEngine.mockResolvedValue(world.engine)
    void moments.networkBack.run()
    await pass(500)
    expect(imStatus.state).toBe('connected')
  })

  test('is made once for all who ask, and tries again after a lost answer', async () => {
    await takePhone()
    const held = world.engine.hold('connect')
    await logIn()
    const asked = Promise.all([imManager.connect(), imManager.connect()])
    await pass(10_000)
    expect(connects()).toBe(1)
    held.lose()
    await pass(20_000)
    expect(await asked).toEqual([true, true])
    expect(connects()).toBe(2)
  })

  /** Puts the engine of a browser into the phone. Its line brings these frames, each after so many ms. */
  async function takeBrowser(...frames: [ms: number, frame: object][]) {
    class Socket {
      readonly readyState = 1
      onmessage = (_: { data: string }) => {}
      readonly #timers = frames.map(([ms, frame]) =>
        setTimeout(() => this.onmessage({ data: JSON.stringify(frame) }), ms),
      )
      readonly send = () => {}
      readonly close = () => this.#timers.forEach(clearTimeout)
    }
    await takePhone()
    const WebSocket = Socket as unknown as typeof globalThis.WebSocket
    const engine = new BrowserImEngine({ address: '', storeName: String, memory, WebSocket })
    world.platform.im = engine
    return engine
  }
  const known = new Map<string, string>()
  const memory = {
    getItem: (key: string) => known.get(key) ?? null,
    setItem: (key: string, value: string) => void known.set(key, value),
  }
  const welcome = { type: 'welcome', code: IM_OK, userId: String(ME) }

  test('stands as soon as a slow line brings the answer', async () => {
    await takeBrowser([8000, welcome])
    await logIn()
    await pass(8500)
    expect(imStatus.state).toBe('connected')
  })

  test('leaves no moment on a line that hangs in which what the user writes is not theirs', async () => {
    await takeBrowser([100, welcome])
    await logIn()
    await pass(500)
    const engine = await takeBrowser()
    await logIn()
    const writers = new Set<string | undefined>()
    for (let ms = 0; ms < 30_000; ms += 100) {
      await pass(100)
      writers.add(engine.createMessage('private', '8', { kind: 'text', text: '在吗' })?.senderUserId)
    }
    expect([...writers]).toEqual([String(ME)])
  })

  test.each([
    ['has waited for the user', 60_000, []],
    ['comes at once', 0, [200]],
  ])('tells of a message that %s as it should, though the service says neither', async (_, msAgo, told) => {
    setAppForeground(false)
    setAppForeground(true)
    const content = { kind: 'text', text: '在吗' }
    const sentTime = Date.now() + 1000 - msAgo
    const message = {
      uid: 'm1',
      conversationType: 'private',
      senderUserId: '8',
      targetId: '8',
      sentTime,
      content,
    }
    await takeBrowser([500, welcome], [1000, { type: 'messages', messages: [message] }])
    await logIn()
    await pass(2000)
    expect(world.platform.vibration.log).toEqual(told)
  })

  test('that comes through after its time is kept', async () => {
    await takePhone()
    const held = world.engine.hold('connect')
    await logIn()
    await pass(10_500)
    held.release()
    await pass(20_000)
    expect([world.engine.status, connects(), cuts()]).toEqual(['connected', 1, 0])
  })

  test('waits for an engine that could not be made at first', async () => {
    await takePhone()
    world.platform.im = null
    await logIn()
    await pass(100)
    expect(world.toast).toHaveBeenCalledWith('消息服务连接失败，请检查网络后重试')
    world.platform.im = world.engine
    void imManager.connect()
    await pass(1000)
    expect(world.engine.status).toBe('connected')
  })

  test('has not failed for a login without a token', async () => {
    await takePhone()
    const session = sessionOf(ME, { imToken: '' })
    await handleLoginResult(session)
    void start({ session, restored: false, signal: userScope.signal })
    await pass(10_000)
    expect(world.toast).not.toHaveBeenCalled()
  })

  test('that a logout overtakes stores nothing and connects nobody', async () => {
    await takePhone({ tokens: ['fresh'] })
    let refresh = (_: object) => {}
    world.answers.set('updateImToken', () => new Promise((done) => (refresh = done)))
    await logIn()
    await pass(100)
    await logoutLocally()
    const asked = connects()
    refresh({ imToken: 'fresh' })
    await pass(60_000)
    expect(connects()).toBe(asked)
    expect(KeyValueStore.current.read('im_token')).toBeNull()

    await takePhone()
    const held = world.engine.hold('connect')
    await logIn()
    await pass(100)
    await logoutLocally()
    held.release()
    await pass(100)
    expect([world.engine.status, imStatus.state]).toEqual(['unconnected', 'unconnected'])
  })

  test('is not needed to read what is on the device', async () => {
    await takePhone()
    world.engine.receive({ targetId: '8', content: '早安' })
    const { connect } = world.engine
    world.engine.connect = (_token, _seconds, { databaseOpened }) => databaseOpened(0)
    await logIn()
    await pass(1000)
    expect(rows()).toEqual([['8', '早安']])
    expect(conversationList().state.unreadTotal).toBe(1)
    world.engine.connect = connect
  })

  test('without an engine gives failure values, never an error', async () => {
    const manager = new IMManager()
    expect(await manager.getTotalUnreadCount()).toBeNull()
    expect(await manager.clearUnreadCount('8')).toBe(false)
    expect(await manager.getLocalMessage('1')).toBeNull()
  })
})
