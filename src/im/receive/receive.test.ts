// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { beforeEach, expect, test } from 'vitest'
import { int, record, text } from '~/core/record'
import { userScope } from '~/core/userScope'
import type { ImContent, ImMessage } from '~/platform/im'
import { setLogSink } from '~/platform/log'
import { eventBus } from '../events/eventBus'
import { serverEvents } from '../events/serverEvents'
import { logIn, ME, pass, takePhone, world } from '../testMessaging'

let heard: unknown[]
beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
  heard = []
  const { signal } = userScope
  const events = serverEvents({ NetCallReceive: record('Call', { callId: int.strict() }) })
  events.listen({ NetCallReceive: ({ callId }) => heard.push(callId) }, { signal })
  eventBus.subscribe('privateMessage', ({ summary }) => heard.push(summary), { signal })
  eventBus.subscribe('chatRoomMessage', ({ summary }) => heard.push(`room ${summary}`), { signal })
})

const call = { msgId: '2', msgType: 'Event', data: { eventCode: 'NetCallReceive', context: { callId: 5 } } }
const command: ImContent = { kind: 'command', name: '', data: JSON.stringify([call]) }
const unknown: ImContent = { kind: 'unknown', objectName: 'new', rawData: '' }

test.each<
  [string, Omit<Partial<ImMessage>, 'content'> & { content: ImContent | string }, unknown[], removed?: string]
>([
  ['a private message', { content: '早安' }, ['早安']],
  ['one without a target', { content: '早安', targetId: '', senderUserId: '8' }, ['早安']],
  ['one of nobody', { content: '早安', senderUserId: 'app_0' }, [], '8'],
  ['one of too high a number', { content: '早安', senderUserId: '2000000001' }, [], '8'],
  ['an unknown type and nothing else', { content: unknown }, [], '8'],
  ['a command of the engine', { content: command, senderUserId: 'system' }, [5]],
  [
    'the same in a room',
    { content: command, conversationType: 'chatroom', targetId: '20000000', senderUserId: 'system' },
    [5],
  ],
  ['a room', { content: '大家好', conversationType: 'chatroom', targetId: '10000001' }, ['room 大家好']],
  ['a room of another app', { content: command, conversationType: 'chatroom', targetId: '10000000' }, []],
  ['a group', { content: '大家好', conversationType: 'group' }, []],
])('%s', async (_, message, expected, removed) => {
  world.engine.receive({ targetId: '8', ...message })
  await pass(100)
  expect(heard).toEqual(expected)
  expect(world.engine.calls('removeConversation').map(([, targetId]) => targetId)).toEqual(
    removed ? [removed] : [],
  )
})

test('an unknown type does not hide a chat that has other messages', async () => {
  world.engine.receive({ targetId: '8', content: '早安' })
  world.engine.receive({ targetId: '8', content: unknown })
  await pass(100)
  expect(world.engine.calls('removeConversation')).toEqual([])
})

const SERVICE = ['system', '0', 'app_0', String(ME)]
const COMPANION = '1000000001'
test.each<[string, readonly string[]]>([
  ['BanUser', SERVICE],
  ['SystemChatUp', SERVICE],
  ['NetCallReceive', SERVICE],
  ['NetCallHangUp', SERVICE],
  ['NetCallBalanceRemind', SERVICE],
  ['SendGiftStream', SERVICE],
  ['ANIMATION', SERVICE],
  ['AIRobotReplyAudio', [...SERVICE, COMPANION]],
])('%s counts from those who may tell it, and from no other user', async (eventCode, allowed) => {
  const told: string[] = []
  const listen = serverEvents({ [eventCode]: record('Told', { from: text() }) }).listen
  listen({ [eventCode]: ({ from }: { from: string }) => told.push(from) }, { signal: userScope.signal })
  for (const from of [...SERVICE, COMPANION, '8', 'app_8']) {
    const data = { eventCode, context: { callId: 5, from } }
    world.engine.receiveCommand([{ msgId: '1', msgType: 'Event', data }], from)
  }
  await pass(1)
  expect(told).toEqual(allowed)
})

test("an event that is unknown, unreadable or names the app's own reaches nobody", async () => {
  const event = (eventCode: string, context: object) => ({ ...call, data: { eventCode, context } })
  const forged = event('privateMessage', { localId: '1', summary: '伪造' })
  world.engine.receiveCommand([forged, event('toString', {}), event('NetCallReceive', { callId: '5' }), call])
  await pass(1)
  expect(heard).toEqual([5])
})

test('the console names what is missing in a command that is left out', async () => {
  const lines: string[] = []
  setLogSink((_, text) => lines.push(text))
  const faulty = [
    { ...call, msgId: undefined },
    { ...call, data: null },
    { ...call, msgType: '' },
  ]
  for (const command of [...faulty, { ...call, userIds: 7 }]) world.engine.receiveCommand([command])
  await pass(1)
  setLogSink(null)
  expect(heard).toEqual([])
  const named = ['msgId', 'data', 'msgType', 'BaseCommandBean.userIds: list expected, got number']
  expect(lines).toEqual(named.map((name) => expect.stringContaining(name)))
})

test('a failing alert costs no message, and no log says what was written', async () => {
  const lines: string[] = []
  setLogSink((_, text) => lines.push(text))
  world.platform.vibration.vibrate = () => {
    throw new Error('no motor')
  }
  world.engine.receive({ targetId: '8', content: '秘密' })
  await pass(1000)
  setLogSink(null)
  expect(heard).toEqual(['秘密'])
  expect(lines.join()).toContain('新消息提醒失败')
  expect(lines.join()).not.toContain('秘密')
})
