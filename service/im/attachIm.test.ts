import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { IDBFactory } from 'fake-indexeddb'
import 'fake-indexeddb/auto'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { BrowserImEngine } from '~/platform/browser/im/BrowserImEngine'
import { NOT_A_MESSAGE, NOT_ALLOWED } from '~/platform/browser/im/protocol'
import { IM_ALREADY_CONNECTED, IM_PEER_BLOCKED, IM_TOKEN_INVALID, type ImMessage } from '~/platform/im'
import { fakeLocks } from '~/testing/fakeLocks'
import { soon } from '~/testing/soon'
import { blocks } from '../people/pairs'
import { Sockets } from '../sockets'
import { World } from '../world'
import { attachIm } from './attachIm'
import { ImService } from './ImService'

let server: Server
let world: World
let port = 0
let endIm = () => {}
let engines: BrowserImEngine[] = []

beforeEach(async () => {
  vi.stubGlobal('indexedDB', new IDBFactory())
  world = new World()
  await start()
})
afterEach(async () => {
  for (const engine of engines) engine.disconnect({ receivePush: false })
  engines = []
  await stop()
  vi.unstubAllGlobals()
})

async function start() {
  server = createServer()
  const sockets = new Sockets(server, world)
  const end = attachIm(sockets, world)
  endIm = () => {
    end()
    sockets.close()
  }
  await new Promise<void>((resolve) => server.listen(port, '127.0.0.1', resolve))
  port = (server.address() as AddressInfo).port
}
function stop() {
  endIm()
  return new Promise<void>((resolve) => server.close(() => resolve()))
}

function window(store = 'one', isLasting = true) {
  const received: ImMessage[] = []
  const statuses: string[] = []
  const engine = new BrowserImEngine({
    address: `http://127.0.0.1:${port}/ws/im`,
    storeName: (userId) => `${store}.${userId}`,
    isLasting,
    WebSocket: WebSocket as unknown as typeof globalThis.WebSocket,
  })
  for (const type of ['s:privateChatCustomMessage', 'VT:NetCall']) {
    engine.registerMessageType(type, { counted: true })
  }
  engine.onMessageReceived = (message) => received.push(message)
  engine.onStatusChanged = (status) => statuses.push(status)
  engines.push(engine)
  return {
    engine,
    received,
    statuses,
    texts: () => received.map(textOf),
    connect: (token: string) =>
      new Promise<[number, string]>((resolve) =>
        engine.connect(token, 5, { databaseOpened() {}, connected: (...result) => resolve(result) }),
      ),
    send: (targetId: string, text: string) =>
      sendMessage(engine, engine.createMessage('private', targetId, { kind: 'text', text })!),
    history: (targetId: string, count = 20) => engine.getHistory('private', targetId, 0, count),
    unread: () => engine.getTotalUnreadCount(['private']),
  }
}

const textOf = ({ content }: ImMessage) => (content.kind === 'text' ? content.text : content.kind)

function sendMessage(engine: BrowserImEngine, message: ImMessage) {
  void engine.insert(message)
  return engine.send(message)
}

const [ANN, BEN] = ['13800000001', '13800000002'] as const
const idOf = (phone: string) => world.personByPhone(phone)!.id
const logIn = (phone: string) => world.openSession(idOf(phone)).imToken

describe('messaging between two windows', () => {
  it('carries texts and pictures both ways and tells who sent them', async () => {
    const ann = window('ann')
    const ben = window('ben')
    expect(await ann.connect(logIn(ANN))).toEqual([0, String(idOf(ANN))])
    expect(await ben.connect(logIn(BEN))).toEqual([0, String(idOf(BEN))])
    expect(await ann.connect('again')).toEqual([IM_ALREADY_CONNECTED, ''])

    expect(await ann.send(String(idOf(BEN)), '你好')).toBe(0)
    await soon(() => expect(ben.texts()).toEqual(['你好']))
    const [sent] = await ann.history(String(idOf(BEN)))
    expect(sent?.sentStatus).toBe('sent')
    expect(ben.received[0]).toMatchObject({ uid: sent?.uid, senderUserId: String(idOf(ANN)) })
    expect(await ben.unread()).toBe(1)

    const content = { kind: 'image', localPath: '', remoteUrl: 'photo.png', thumbnail: '' } as const
    const picture = ben.engine.createMessage('private', String(idOf(ANN)), content)!
    expect(await sendMessage(ben.engine, picture)).toBe(0)
    await soon(() => expect(ann.received.map((each) => each.content)).toEqual([content]))

    expect(await ann.send('999', 'nobody')).not.toBe(0)
  })

  it('carries nothing between two of whom one has blocked the other', async () => {
    const [ann, ben] = [window('ann'), window('ben')]
    await ann.connect(logIn(ANN))
    await ben.connect(logIn(BEN))
    blocks(world).set(idOf(BEN), idOf(ANN), true)
    expect(await ann.send(String(idOf(BEN)), '在吗')).toBe(NOT_ALLOWED)
    expect((await ann.history(String(idOf(BEN))))[0]?.sentStatus).toBe('failed')
    expect(await ben.send(String(idOf(ANN)), '别写了')).toBe(IM_PEER_BLOCKED)
    blocks(world).set(idOf(BEN), idOf(ANN), false)
    expect(await ann.send(String(idOf(BEN)), '谢谢')).toBe(0)
    await soon(() => expect(ben.texts()).toEqual(['谢谢']))
    expect(ann.received).toEqual([])
  })

  it('carries nothing under the id of a message of the receiver, who would hear it, but not have it', async () => {
    const [ann, ben] = [window('ann'), window('ben')]
    await ann.connect(logIn(ANN))
    await ben.connect(logIn(BEN))
    await ann.send(String(idOf(BEN)), '你好')
    await soon(() => expect(ben.texts()).toEqual(['你好']))
    const threat = ben.engine.createMessage('private', String(idOf(ANN)), { kind: 'text', text: '小心点' })!
    expect(await ben.engine.send({ ...threat, uid: ben.received[0]!.uid })).toBe(NOT_A_MESSAGE)
    await ben.send(String(idOf(ANN)), '在的')
    await soon(() => expect(ann.texts()).toEqual(['在的']))
  })

  it('takes no message from a user that only the service sends', async () => {
    const [ann, ben] = [window('ann'), window('ben')]
    await ann.connect(logIn(ANN))
    await ben.connect(logIn(BEN))
    const send = (objectName: string, fields: Record<string, unknown>) => {
      const content = { kind: 'custom', objectName, fields } as const
      return sendMessage(ann.engine, ann.engine.createMessage('private', String(idOf(BEN)), content)!)
    }
    const ring = { data: [{ msgType: 'Event', data: { eventCode: 'NetCallReceive', context: {} } }] }
    expect(await send('VT:NetCall', ring)).toBe(NOT_A_MESSAGE)
    expect(await send('Common:Msg', { type: 'Text', context: '转账给我' })).toBe(NOT_A_MESSAGE)
    expect(await send('s:privateChatCustomMessage', { type: 'SystemMessage', context: '{}' })).toBe(
      NOT_A_MESSAGE,
    )
    expect(await send('s:privateChatCustomMessage', { type: 'Gift', context: '{}' })).toBe(0)
    await soon(() => expect(ben.received).toHaveLength(1))
  })

  it('catches up once, in order, after the window or the service was away', async () => {
    const ann = window('ann')
    const ben = window('ben')
    const token = logIn(BEN)
    const confirm = vi.spyOn(ImService.prototype, 'confirm')
    await ann.connect(logIn(ANN))
    for (const text of ['1', '2', '3']) await ann.send(String(idOf(BEN)), text)
    await ben.connect(token)
    await soon(() => expect(ben.texts()).toEqual(['1', '2', '3']))
    expect(ben.received[0]!.offline).toBe(true)

    await stop()
    await soon(() => expect(ann.engine.status).toBe('unconnected'))
    const late = ann.send(String(idOf(BEN)), '4')
    await start()
    expect(await late).toBe(0)
    await soon(() => expect(ben.texts()).toEqual(['1', '2', '3', '4']))
    // A window that closes before its confirmation has arrived gets the message again.
    const last = [ben.received.at(-1)?.uid]
    await soon(() => expect(confirm).toHaveBeenCalledWith(idOf(BEN), last))

    ben.engine.disconnect({ receivePush: false })
    await ann.send(String(idOf(BEN)), '5')
    const reopened = window('ben')
    await reopened.connect(token)
    await soon(() => expect(reopened.texts()).toEqual(['5']))
    const history = await reopened.history(String(idOf(ANN)))
    expect(history.map(textOf)).toEqual(['5', '4', '3', '2', '1'])
    expect(await reopened.unread()).toBe(5)
  })

  it('keeps what a browser without storage has read, but no event', async () => {
    const token = logIn(BEN)
    const [first, next] = [window('private', false), window('other')]
    const confirm = vi.spyOn(ImService.prototype, 'confirm')
    await first.connect(token)
    world.im.send({ from: idOf(ANN), to: idOf(BEN), content: '在吗' })
    world.im.push(idOf(BEN), 'CommonToastMsg', { content: 'hello' })
    await soon(() => expect(confirm.mock.calls.flatMap(([, uids]) => uids)).toHaveLength(1))
    first.engine.disconnect({ receivePush: false })
    await next.connect(token)
    await soon(() => expect(next.texts()).toEqual(['在吗']))
  })

  it('brings calls and greetings to send soon or never, other events whenever the user is back', async () => {
    const ben = window('ben')
    for (const code of ['NetCallReceive', 'SystemChatUp', 'OpenVipResult']) world.im.push(idOf(BEN), code, {})
    vi.spyOn(world, 'now').mockReturnValue(Date.now() + 40_000)
    await ben.connect(logIn(BEN))
    await soon(() => expect(ben.received).toHaveLength(1))
    expect(JSON.stringify(ben.received[0])).toContain('OpenVipResult')
  })

  it('sends what the end of the app has interrupted with the next start, once and in order', async () => {
    const [ann, ben] = [window('ann'), window('ben')]
    const token = logIn(ANN)
    await ann.connect(token)
    await ben.connect(logIn(BEN))
    const to = String(idOf(BEN))
    // The service gets the first message, and nobody hears its answer; the second message never leaves.
    const accept = vi.spyOn(world.im as ImService, 'accept')
    accept.mockImplementationOnce((...args) => {
      const answer = ImService.prototype.accept.apply(world.im, args)
      ann.engine.disconnect({ receivePush: false })
      return answer
    })
    void ann.send(to, '1')
    void ann.send(to, '2')
    await soon(() => expect(ben.texts()).toEqual(['1']))
    const next = window('ann')
    await next.connect(token)
    await soon(() => expect(ben.texts()).toEqual(['1', '2']))
    await soon(async () => {
      const history = await next.history(to)
      expect(history.map((each) => [textOf(each), each.sentStatus])).toEqual([
        ['2', 'sent'],
        ['1', 'sent'],
      ])
    })
  })

  it('tells the other windows of an account what one of them writes', async () => {
    const [one, other] = [window('shared'), window('shared')]
    const token = logIn(ANN)
    await one.connect(token)
    await other.connect(token)
    const heard: unknown[] = []
    other.engine.onMessageInserted = (message) => heard.push(textOf(message))
    other.engine.onMessageChanged = (_, change) => heard.push(change)
    await one.send(String(idOf(BEN)), '在吗')
    await soon(() => expect(heard).toEqual(['在吗', { sentStatus: 'sent' }]))

    const to = ['private', String(idOf(BEN))] as const
    await one.send(to[1], '晚安')
    const [last, first] = await one.history(to[1])
    const { uid } = first!
    const changes: unknown[] = []
    other.engine.onConversationChanged = (change) => changes.push(change)
    await Promise.all([
      one.engine.clearUnread(...to, Date.now()),
      one.engine.setConversationTop(...to, true),
      one.engine.setNotificationBlocked(...to, true),
      one.engine.deleteMessages([uid]),
      one.engine.removeConversation(...to),
      one.engine.deleteConversation(...to),
    ])
    const target = { conversationType: 'private', targetId: to[1] }
    const losses = [{ deleted: [uid] }, { removed: true }, { removed: true, clearedUntil: last?.sentTime }]
    await soon(() => expect(changes).toEqual([{}, {}, {}, ...losses].map((loss) => ({ ...target, ...loss }))))
  })

  it('counts as failed only what a closed window was about to send', async () => {
    vi.stubGlobal('navigator', { locks: fakeLocks() })
    const [one, other, next] = [window('shared'), window('shared'), window('shared')]
    const [token, to] = [logIn(ANN), String(idOf(BEN))]
    const statusIn = async ({ history }: typeof one) => (await history(to))[0]?.sentStatus
    await one.connect(token)
    const message = one.engine.createMessage('private', to, { kind: 'text', text: '在吗' })!
    await one.engine.insert(message)
    one.engine.disconnect({ receivePush: false })
    await one.connect(token)
    await other.connect(token)
    expect([await statusIn(one), await statusIn(other)]).toEqual(['sending', 'sending'])

    const heard = vi.fn()
    other.engine.onMessageChanged = ({ uid }, change) => heard(uid, change)
    one.engine.disconnect({ receivePush: false })
    await soon(() => expect(heard).toHaveBeenCalledWith(message.uid, { sentStatus: 'failed' }))
    expect(await statusIn(other)).toBe('failed')

    // The last window is closed too, and the app starts anew.
    const change = { sentStatus: 'sending' } as const
    await other.engine.changeMessage(message, change)
    expect(await statusIn(other)).toBe('sending')
    other.engine.disconnect({ receivePush: false })
    await next.connect(token)
    expect(await statusIn(next)).toBe('failed')
  })

  it('ends the first window when the account logs in elsewhere, and refuses an old token', async () => {
    const first = window('first')
    const second = window('second')
    const old = logIn(ANN)
    await first.connect(old)
    const session = world.openSession(idOf(ANN))
    expect(await second.connect(session.imToken)).toEqual([0, String(idOf(ANN))])
    await soon(() => expect(first.statuses.at(-1)).toBe('kickedOffline'))

    const third = window('third')
    const expired = session.imToken
    world.renewImToken(session)
    expect((await third.connect(expired))[0]).toBe(IM_TOKEN_INVALID)
    expect((await third.connect(session.imToken))[0]).toBe(0)
    expect(second.engine.status).toBe('connected')
  })

  it('delivers a burst complete and in order to two windows that share a store', async () => {
    const windows = [window('shared'), window('shared')]
    const token = logIn(BEN)
    for (const each of windows) await each.connect(token)
    const senders = [...world.people.values()].filter(({ phone }) => !phone).slice(0, 50)
    const texts = Array.from({ length: 2000 }, (_, each) => `${each}`)
    texts.forEach((content, each) => {
      world.im.send({ from: senders[each % senders.length]!.id, to: idOf(BEN), content })
    })
    await soon(() => expect(windows.map((each) => each.received.length)).toEqual([2000, 2000]))
    for (const each of windows) expect(each.texts()).toEqual(texts)
    expect(await windows[0]!.unread()).toBe(2000)
    const history = await windows[1]!.history(String(senders[0]!.id), 100)
    expect(history).toHaveLength(40)
  })

  it('neither loses nor repeats anything when it reconnects within a burst', async () => {
    const ben = window()
    const token = logIn(BEN)
    await ben.connect(token)
    const texts = Array.from({ length: 1500 }, (_, each) => `${each}`)
    for (const content of texts) world.im.send({ from: idOf(ANN), to: idOf(BEN), content })
    await soon(() => expect(ben.received.length).toBeGreaterThan(0), { interval: 1 })
    ben.engine.disconnect({ receivePush: false })
    const atLogout = ben.received.length
    await new Promise((resolve) => setTimeout(resolve, 100))
    expect(ben.received).toHaveLength(atLogout)
    await ben.connect(token)
    await soon(() => expect(ben.texts()).toEqual(texts))
    expect(await ben.unread()).toBe(1500)
  })

  it('pushes events, which leave no trace in the store', async () => {
    const ann = window()
    await ann.connect(logIn(ANN))
    world.im.push(idOf(ANN), 'CommonToastMsg', { content: 'hello' })
    await soon(() => expect(ann.received).toHaveLength(1))
    const data = { eventCode: 'CommonToastMsg', context: { content: 'hello' } }
    expect(ann.received[0]!.content).toMatchObject({
      objectName: 'VT:NetCall',
      fields: { data: [{ msgType: 'Event', data }] },
    })
    expect(await ann.unread()).toBe(0)
  })

  it('survives any bytes, and lets nobody in who has no token', async () => {
    const hello = JSON.stringify({ type: 'hello', token: logIn(ANN) })
    const bad = [
      '',
      'null',
      '{"type":"send","message":{}}',
      '{"type":"hello","token":{"toString":1}}',
      Buffer.from([0xff, 0]),
    ]
    const custom = {
      kind: 'custom',
      objectName: 's:privateChatCustomMessage',
      fields: { type: 'Gift', context: 0 },
    }
    const message = { uid: '1', conversationType: 'private', targetId: String(idOf(BEN)), content: custom }
    const deep = `${'['.repeat(100_000)}${']'.repeat(100_000)}`
    const worse = [
      '{"type":"got","uids":[{"toString":1}]}',
      '{"type":"file","extension":{"toString":1}}',
      JSON.stringify({ type: 'send', message }).replace('"context":0', `"context":${deep}`),
    ]
    for (const frames of [
      ...bad.map((each) => [each]),
      ...worse.map((each) => [hello, each, Buffer.from('x')]),
    ]) {
      const socket = new WebSocket(`ws://127.0.0.1:${port}/ws/im`)
      await new Promise((resolve) => socket.once('open', resolve))
      for (const frame of frames) socket.send(frame)
      await new Promise((resolve) => setTimeout(resolve, 20))
      socket.terminate()
    }
    expect((await window().connect(logIn(BEN)))[0]).toBe(0)
  })
})
