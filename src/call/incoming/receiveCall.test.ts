import '~/call/testCall'

import { beforeEach, expect, test } from 'vitest'
import { NetCallBean } from '~/call/models/NetCallBean'
import { callProvider } from '~/call/state/CallProvider'
import { asked, CALL, callOf, PEER, records, tell } from '~/call/testCall'
import { teenagerModeState } from '~/core/appState'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { ME, pass, world } from '~/im/testMessaging'
import { TransportError } from '~/net/TransportError'
import { sessionOf } from '~/testing/sessions'
import { soon } from '~/testing/soon'
import { layers } from '~/ui/layers'
import { start } from '../start'
import { incomingCallPriceLine, receiveCall } from './receiveCall'
import { unansweredCalls } from './unansweredCalls'

const windows = () => layers.state.layers.filter(({ leaving }) => !leaving).length
const isRinging = () =>
  world.platform.audio.players.some(({ source, disposed }) => source.includes('ring') && !disposed)
const phase = () => callProvider().state.phase
const types = () => records().map(({ type }) => type)

beforeEach(() => {
  world.answers.set('info', () => NetCallBean.write(callOf(PEER)))
})

test('it rings and vibrates until the call is over, however often the service says it', async () => {
  void receiveCall(CALL)
  void receiveCall(CALL)
  await pass(100)
  await receiveCall(CALL)
  expect([phase(), windows(), isRinging(), asked]).toEqual(['waiting', 1, true, []])
  await pass(5000)
  expect(world.platform.vibration.log).toEqual([500, 500, 500])
  tell('NetCallCancel')
  await pass(5000)
  expect([windows(), isRinging(), world.platform.vibration.log.at(-1)]).toEqual([0, false, 'cancel'])
  await receiveCall(CALL)
  expect([phase(), types()]).toEqual(['ended', ['CANCEL']])
})

// The call may end before its description has arrived.
test.each([
  ['the caller gives up', 'NetCallCancel', ['CANCEL']],
  ['another window takes it', 'NetCallAccept', []],
  ['another window refuses it', 'NetCallRefuse', []],
])('no ring when %s at once', async (_what, event, expected) => {
  world.answers.set('info', async () => {
    tell(event)
    return NetCallBean.write(callOf(PEER))
  })
  await receiveCall(CALL)
  await pass(100)
  expect([phase(), windows(), isRinging(), types()]).toEqual(['ended', 0, false, expected])
})

test('a call that was given up while the app was closed is remembered by one window', async () => {
  world.answers.set('info', () => NetCallBean.write(callOf(PEER, { canceled: 'True' })))
  await receiveCall(CALL)
  world.engine.isFirstWindow = false
  await receiveCall(CALL + 1)
  expect([phase(), types()]).toEqual(['idle', ['CANCEL']])
})

test('a call rings although its description was lost, or as soon as the line is back', async () => {
  let lost = 1
  world.answers.set('info', (body) => {
    if (lost-- > 0) throw new TransportError('connectionError')
    return NetCallBean.write(callOf(PEER, body))
  })
  await receiveCall(CALL)
  expect(phase()).toBe('waiting')
  await callProvider().endCall('localRefuse')

  lost = 2
  start({ session: sessionOf(ME), restored: true, signal: userScope.signal })
  tell('NetCallReceive', { callId: CALL + 1 })
  await soon(() => expect(lost).toBe(0))
  await pass(100)
  expect(phase()).toBe('ended')
  void moments.networkBack.run()
  await soon(() => expect(phase()).toBe('waiting'))
})

test('a call that a closed page has left for more than a minute rings no more, and is remembered', async () => {
  unansweredCalls.hear(CALL)
  const rang = Date.now()
  await pass(61_000)
  start({ session: sessionOf(ME), restored: true, signal: userScope.signal })
  // The code for calls is loaded only now.
  await soon(() => expect(types()).toEqual(['CANCEL']))
  expect(world.engine.store.history('private', String(PEER), 0, 1)[0]?.sentTime).toBe(rang)
  expect([phase(), windows()]).toEqual(['idle', 0])
})

test('a call that the user has taken does not ring again at the next start', async () => {
  start({ session: sessionOf(ME), restored: true, signal: userScope.signal })
  unansweredCalls.hear(CALL)
  tell('NetCallAccept')
  expect(await unansweredCalls.ringing()).toEqual([])
})

/** Somebody calls again as soon as the last call is over. Gives whether each call has rung. */
async function callAgainAndAgain(
  callers: readonly number[],
  end: () => unknown = () => callProvider().endCall('localRefuse'),
): Promise<boolean[]> {
  const rung: boolean[] = []
  for (const caller of callers) {
    const callId = ++lastCall
    world.answers.set('info', () => NetCallBean.write(callOf(caller, { callId })))
    await receiveCall(callId)
    rung.push(phase() === 'waiting')
    if (phase() === 'waiting') await end()
    await pass(5000)
  }
  return rung
}
let lastCall = CALL
const write = (userId: number) => new ImMessageSender(String(userId)).sendByType('Text', '在吗')

test.each([
  ['the user refuses', undefined, 'MINE_REFUSE'],
  ['the caller gives up', () => tell('NetCallCancel', { callId: lastCall }), 'CANCEL'],
])(
  'after three calls, of which %s each, a fourth does not ring within the minute',
  async (_who, end, type) => {
    await write(PEER)
    const calls = Array.from({ length: 8 }, () => PEER)
    expect(await callAgainAndAgain(calls, end)).toEqual([true, true, true, ...Array(5).fill(false)])
    expect(asked.filter((step) => step === 'busy')).toHaveLength(5)
    expect(types()).toEqual([type, type, type, 'MINE_REFUSE'])
    expect(await unansweredCalls.ringing(), 'what would ring at the next start').toEqual([])
    await pass(60_000)
    expect(await callAgainAndAgain([PEER])).toEqual([true])
  },
)

test('people to whom the user has never written share the three calls; a friend is heard all the same', async () => {
  await write(PEER)
  expect(await callAgainAndAgain([21, 22, 23, 24, PEER, 25])).toEqual([true, true, true, false, true, false])
})

test('during a call everybody else is told that the user is busy, also one who comes while it begins', async () => {
  world.answers.set('info', (body) => {
    if (phase() === 'idle') callProvider().startOutgoingCall(callOf(ME), false)
    return NetCallBean.write(callOf(PEER, body))
  })
  for (const callId of [CALL + 1, CALL + 2, CALL + 2]) await receiveCall(callId)
  expect([phase(), windows(), asked]).toEqual(['calling', 0, ['busy', 'busy']])
  expect(types()).toEqual(['MINE_REFUSE'])
})

test('a window in which the user talks answers for the others, one that only rings does not', async () => {
  const { taken } = world.platform.turns
  taken.add(`calls of ${ME}`)
  await receiveCall(CALL)
  expect([phase(), windows(), asked, types()]).toEqual(['idle', 0, [], []])
  taken.clear()
  await receiveCall(CALL + 1)
  expect([phase(), taken.size]).toEqual(['waiting', 0])
  await Promise.all([callProvider().acceptCall(), pass(100)])
  expect(taken.size).toBe(1)
})

test('whoever was told that the user is busy can ring afterwards', async () => {
  callProvider().startOutgoingCall(callOf(ME), false)
  const others = [PEER, PEER, PEER, 21, 22, 23]
  expect(await callAgainAndAgain(others)).toEqual(others.map(() => false))
  await callProvider().endCall('localCancel')
  expect(await callAgainAndAgain([PEER, 24])).toEqual([true, true])
})

test('in an app that is locked for the young nothing rings, and one window remembers the call', async () => {
  teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
  await receiveCall(CALL)
  await pass(100)
  expect([phase(), windows(), isRinging(), asked]).toEqual(['idle', 0, false, ['busy']])
  world.engine.isFirstWindow = false
  await pass(60_000)
  await receiveCall(CALL + 1)
  expect(types()).toEqual(['MINE_REFUSE'])
})

test.each([
  [{ beans: 20, discountName: '体验卡' }, '语音聊天20金币/分钟'],
  [{ discountName: '体验卡' }, '(对方正在使用体验卡)'],
  [{}, ''],
])('%o costs "%s"', (fields, line) => {
  expect(incomingCallPriceLine(callOf(PEER, fields), false)).toBe(line)
})
