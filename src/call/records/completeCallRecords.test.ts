import '~/call/testCall'

import { expect, test, vi } from 'vitest'
import type { Login } from '~/account/session/loginWork'
import { start } from '~/call/start'
import { callProvider } from '~/call/state/CallProvider'
import { CALL, callOf, PEER, records } from '~/call/testCall'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { ME, pass, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { completeCallRecords } from './completeCallRecords'

const unfinished = () => KeyValueStore.current.read('EXCEPTION_MESSAGE_LIST')
const complete = () => completeCallRecords(userScope.signal)
const lost = () => {
  throw new TransportError('connectionError')
}

/** Has a call whose network goes before the call ends. */
async function talkAndLoseTheLine(): Promise<void> {
  world.answers.set('hangUp', lost)
  callProvider().setIncomingCallInfo(callOf(PEER), false)
  await callProvider().acceptCall()
  await pass(7000)
  await callProvider().hangUp()
}

test('a record without a bill gets it once the service can be asked, and stays until then', async () => {
  await talkAndLoseTheLine()
  world.answers.set('result', lost)
  await complete()
  expect(records()).toMatchObject([{ duration: 7, needRefresh: true }])
  const [{ sentTime } = expect.fail()] = world.engine.store.history('private', String(PEER), 0, 1)

  world.answers.set('result', () => ({
    callId: CALL,
    billUserId: PEER,
    duration: 8,
    totalBeans: 20,
    presentCash: '1.00',
  }))
  await complete()
  expect(records()).toMatchObject([
    { duration: 8, totalBeans: 20, presentCash: '1.00', needRefresh: false, createUserID: PEER },
  ])
  expect(world.engine.store.history('private', String(PEER), 0, 1)).toMatchObject([{ sentTime }])
  await complete()
  expect(unfinished()).toEqual([])
})

test('a record of a call that the service does not know is deleted', async () => {
  await talkAndLoseTheLine()
  world.answers.set('result', () => {
    throw new ApiError(400, '通话不存在')
  })
  await complete()
  expect([records(), unfinished()]).toEqual([[], []])
})

test('a call that nobody has accepted stays in the chat, though the service knows nothing of it any more', async () => {
  const unknown = () => {
    throw new ApiError(400, '通话不存在')
  }
  for (const name of ['cancel', 'hangUp', 'result']) world.answers.set(name, unknown)
  callProvider().startOutgoingCall(callOf(ME), true)
  await pass(61_000)
  for (const _ of [1, 2]) await complete()
  expect([records(), unfinished()]).toEqual([
    [expect.objectContaining({ type: 'RECEIVE_NOT_ACCEPT', needRefresh: false })],
    [],
  ])
})

test('the record of somebody else who uses the device waits for them', async () => {
  await talkAndLoseTheLine()
  const waiting = unfinished()
  vi.spyOn(imManager, 'getLocalMessage').mockResolvedValueOnce(null)
  await complete()
  expect([waiting, unfinished()]).toEqual([[expect.any(String)], waiting])
})

test.each([
  [
    'connection',
    () => {
      world.engine.setStatus('unconnected')
      world.engine.setStatus('connected')
    },
  ],
  ['heartbeat', moments.heartbeat.run],
])('the next %s asks for the bill that is missing', async (_, come) => {
  start({ signal: userScope.signal } as Login)
  await talkAndLoseTheLine()
  world.answers.set('result', () => ({ callId: CALL, billUserId: ME, duration: 8, totalBeans: 20 }))
  void come()
  await vi.dynamicImportSettled()
  await pass(100)
  expect(records()).toMatchObject([{ totalBeans: 20, needRefresh: false }])
})
