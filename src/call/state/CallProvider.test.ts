import '~/call/testCall'

import { afterEach, describe, expect, test, vi } from 'vitest'
import { logoutLocally } from '~/account/session/logout'
import { agoraService } from '~/call/rtc/AgoraService'
import { asked, CALL, callOf, PEER, records, tell } from '~/call/testCall'
import { currentCall, inCallProvider, setAppForeground } from '~/core/appState'
import { moments } from '~/core/moments'
import { logIn, ME, pass, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { layers } from '~/ui/layers'
import { callProvider } from './CallProvider'

const me = () => callProvider().state
const rtc = () => world.platform.rtc
const held = () => new Promise<never>(() => {})

/** Brings a call to each of the situations in the table's heading. */
const situations = {
  async calling() {
    callProvider().startOutgoingCall(callOf(ME), true)
    await pass(10)
  },
  async waiting() {
    callProvider().setIncomingCallInfo(callOf(PEER), true)
  },
  /** The user has accepted, and the service has not answered yet. */
  async accepting() {
    world.answers.set('accept', held)
    callProvider().setIncomingCallInfo(callOf(PEER), true)
    void callProvider().acceptCall()
    await pass(10)
  },
  async talking() {
    callProvider().setIncomingCallInfo(callOf(PEER), true)
    await callProvider().acceptCall()
    rtc().tell({ type: 'onUserJoined', uid: PEER })
    await pass(5000)
  },
  async ended() {
    await situations.talking()
    await callProvider().hangUp()
  },
}

const bill = { hangUpId: PEER, billUserId: ME, duration: 9, totalBeans: 20, presentCash: '1.00' }
const pushes = ['Accept', 'Cancel', 'Refuse', 'Busy', 'HangUp', 'Disconnect'].map((name) => `NetCall${name}`)
const events: Record<string, () => unknown> = {
  accepted: () => tell('NetCallAccept'),
  cancelled: () => tell('NetCallCancel'),
  refused: () => tell('NetCallRefuse'),
  busy: () => tell('NetCallBusy'),
  hungUp: () => tell('NetCallHangUp', bill),
  'hungUp by me': () => tell('NetCallHangUp', { ...bill, hangUpId: ME }),
  disconnected: () => tell('NetCallDisconnect', bill),
  joined: () => rtc().tell({ type: 'onUserJoined', uid: PEER }),
  left: () => rtc().tell({ type: 'onUserOffline', uid: PEER, dropped: false }),
  dropped: () => rtc().tell({ type: 'onUserOffline', uid: PEER, dropped: true }),
  'line lost': () => rtc().tell({ type: 'onConnectionLost' }),
  'a minute': () => pass(60_000),
  'some more': () => pass(65_000),
  'own way out': () => callProvider().hangUp(),
  'app closed': () => world.platform.lifecycle.emit('detached'),
}

// Each cell tells what an event makes of the call: its state, the requests to the service, and the record in the chat.
const table = `
  event        | calling                               | waiting                   | accepting                 | talking                                    | ended
  accepted     | accepted                              | ended                     |                           |                                            |
  cancelled    | ended CANCEL                          | ended CANCEL              | ended CANCEL              | ended CANCEL                               |
  refused      | ended RECEIVE_REFUSE                  | ended                     | ended                     | ended RECEIVE_REFUSE                       |
  busy         | ended RECEIVE_BUSY                    | ended                     | ended                     | ended RECEIVE_BUSY                         |
  hungUp       | ended CONMMUNICATION_FINISH           | ended CONMMUNICATION_FINISH | ended CONMMUNICATION_FINISH | ended CONMMUNICATION_FINISH            |
  hungUp by me |                                       |                           |                           |                                            |
  disconnected | ended CONMMUNICATION_FINISH           | ended CONMMUNICATION_FINISH | ended CONMMUNICATION_FINISH | ended CONMMUNICATION_FINISH            |
  joined       | accepted                              |                           |                           |                                            |
  left         |                                       |                           |                           |                                            |
  dropped      | ended hangUp CONMMUNICATION_FINISH    |                           |                           | ended hangUp CONMMUNICATION_FINISH         |
  line lost    | ended CONMMUNICATION_FINISH           |                           |                           | ended CONMMUNICATION_FINISH                |
  a minute     | ended cancel RECEIVE_NOT_ACCEPT       |                           |                           |                                            |
  some more    | ended cancel RECEIVE_NOT_ACCEPT       | ended CANCEL              | ended CANCEL              |                                            |
  own way out  | ended cancel CANCEL                   | ended refuse MINE_REFUSE  | ended refuse MINE_REFUSE  | ended hangUp CONMMUNICATION_FINISH         |
  app closed   | cancel hangUp                         |                           | refuse hangUp             | hangUp CONMMUNICATION_FINISH               |
`
const [head = [], ...rows] = table
  .trim()
  .split('\n')
  .map((row) => row.split('|').map((cell) => cell.trim()))
const cases = rows.flatMap(([event = '', ...cells]) =>
  cells.map((outcome, i) => ({ event, situation: head[i + 1] as keyof typeof situations, outcome })),
)

afterEach(() => {
  // A call that is over leaves nothing on, whatever has happened.
  if (me().phase !== 'ended') return
  const { microphoneOn, cameraOn, joined } = rtc()
  expect({ microphoneOn, cameraOn, joined }).toEqual({ microphoneOn: false, cameraOn: false, joined: null })
  expect([inCallProvider.state, currentCall.state, world.platform.wakeLock.enabled]).toEqual([
    false,
    null,
    false,
  ])
})

describe('each event in each state', () => {
  test.each(cases)('$event while $situation: $outcome', async ({ event, situation, outcome }) => {
    await situations[situation]()
    const before = { state: me().phase, records: records().length }
    asked.length = 0
    for (const kind of pushes) tell(kind, { ...bill, callId: CALL + 1 })
    expect(me().phase).toBe(before.state)

    await events[event]?.()
    await pass(100)
    const seen = () =>
      [
        me().phase === before.state ? '' : me().phase,
        ...asked,
        records()
          .slice(before.records)
          .map(({ type }) => type),
      ]
        .flat()
        .filter(Boolean)
        .join(' ')
    expect(seen()).toBe(outcome)
    // The service says everything twice, and much too late.
    if (me().phase === 'ended') {
      for (const again of Object.values(events)) await again()
      agoraService.hooks.onRemoteJoined?.(PEER)
      agoraService.hooks.onRemoteLeft?.(PEER, true)
      expect(seen()).toBe(outcome)
    }
  })
})

/** Makes a step wait until the returned function is called. */
function hold(step: 'openDevices' | 'joinChannel' | 'accept') {
  let letGo = (_?: unknown) => {}
  const held = () =>
    new Promise<void>((go) => {
      letGo = () => go()
    })
  if (step === 'accept') world.answers.set(step, held)
  else rtc().answer[step] = held
  return () => letGo()
}

describe('an answer that comes after the end of the call brings nothing back', () => {
  const callOut = () => callProvider().startOutgoingCall(callOf(ME), true)
  const takeCall = () => {
    callProvider().setIncomingCallInfo(callOf(PEER), true)
    return callProvider().acceptCall()
  }
  test.each([
    ['openDevices', callOut],
    ['joinChannel', callOut],
    ['openDevices', takeCall],
    ['joinChannel', takeCall],
    ['accept', takeCall],
  ] as const)('%s', async (step, begin) => {
    const letGo = hold(step)
    const done = begin()
    await pass(10)
    tell('NetCallCancel')
    letGo()
    await done
    await pass(20_000)
    expect(me()).toMatchObject({ phase: 'ended', error: null, elapsedSeconds: 0 })
    expect([rtc().microphoneOn, rtc().cameraOn, rtc().joined]).toEqual([false, false, null])
  })
})

describe('taking a call', () => {
  const ring = () => callProvider().setIncomingCallInfo(callOf(PEER), true)
  const refusal = () => {
    throw new ApiError(400, '通话已结束')
  }
  const lost = () => {
    throw new TransportError('receiveTimeout')
  }

  test('without a microphone nobody is told that it was accepted, and the user can try again', async () => {
    ring()
    rtc().answer.openDevices = async () => {
      throw new Error('in use')
    }
    expect(await callProvider().acceptCall()).toBe(false)
    expect(me()).toMatchObject({ phase: 'waiting', error: '接听失败，请重试' })
    expect([asked, rtc().microphoneOn]).toEqual([[], false])
    delete rtc().answer.openDevices
    expect(await callProvider().acceptCall()).toBe(true)
    expect(me()).toMatchObject({ phase: 'accepted', error: null })
  })

  // Every window of the account rings, and hears when one of them has answered.
  test.each([
    ['refused', refusal, false, 'waiting'],
    ['taken in another window', refusal, true, 'ended'],
    ['accepted, though the answer was lost', lost, true, 'accepted'],
    ['accepted, as is heard soon after the answer was lost', lost, 1000, 'accepted'],
    ['taken in another window, since it has failed in this one', lost, 5000, 'ended'],
    ['not heard of', lost, false, 'waiting'],
  ])('%s', async (_what, answer, heard, state) => {
    ring()
    world.answers.set('accept', async () => {
      if (heard === true) tell('NetCallAccept')
      return answer()
    })
    const done = callProvider().acceptCall()
    if (typeof heard === 'number') {
      await pass(heard)
      tell('NetCallAccept')
    }
    await pass(5000)
    await done
    expect([me().phase, rtc().microphoneOn]).toEqual([state, state === 'accepted'])
    expect(records()).toEqual([])
  })
})

test('a call that another window takes while the microphone opens is not asked for', async () => {
  const letGo = hold('openDevices')
  callProvider().setIncomingCallInfo(callOf(PEER), true)
  const done = callProvider().acceptCall()
  await pass(10)
  tell('NetCallAccept')
  letGo()
  expect([await done, me().phase, asked, records()]).toEqual([false, 'ended', [], []])
})

test('a call that was given up before its description came stands in the chat at its own time', async () => {
  for (const callId of [CALL, CALL + 1]) {
    await pass(3_600_000)
    tell('NetCallCancel', { callId })
    callProvider().setIncomingCallInfo(callOf(PEER, { callId }), true)
    await pass(100)
  }
  const [missed] = world.engine.store.history('private', String(PEER), 0, 1)
  expect(Date.now() - (missed?.sentTime ?? 0)).toBeLessThan(1000)
})

test('a call that is taken before its description has come connects, and goes on', async () => {
  callProvider()
  tell('NetCallAccept')
  callProvider().startOutgoingCall(callOf(ME), false)
  await pass(10)
  rtc().tell({ type: 'onUserJoined', uid: PEER })
  await pass(70_000)
  expect([me().phase, rtc().microphoneOn]).toEqual(['accepted', true])
})

test('a caller without a microphone gives up, and says so', async () => {
  rtc().answer.openDevices = async () => {
    throw new Error('in use')
  }
  callProvider().startOutgoingCall(callOf(ME), false)
  await pass(10)
  expect(world.toast).toHaveBeenCalledWith('发起通话失败，请重试')
  expect([me().phase, asked]).toEqual(['ended', ['cancel']])
})

test('who gives up while the other accepts hangs up, and reads what it has cost', async () => {
  await situations.calling()
  world.answers.set('cancel', () => {
    throw new ApiError(400, '通话已接通')
  })
  await callProvider().endCall('localCancel')
  expect(asked).toEqual(['cancel', 'hangUp'])
  expect(records()).toMatchObject([{ type: 'CONMMUNICATION_FINISH', totalBeans: 40 }])
})

test('who has no coins for the minutes of another is sold some, and can still take the call', async () => {
  callProvider().setIncomingCallInfo(callOf(PEER), false)
  world.answers.set('accept', () => {
    throw new ApiError(2002, '余额不足')
  })
  expect(await callProvider().acceptCall()).toBe(false)
  await vi.dynamicImportSettled()
  expect(world.toast).toHaveBeenCalledWith('余额不足')
  expect([me().phase, layers.shown().length]).toEqual(['waiting', 1])
})

test('after ten seconds without the other side the call ends', async () => {
  await situations.calling()
  tell('NetCallAccept')
  await pass(9900)
  expect(me().phase).toBe('accepted')
  await pass(200)
  expect(me()).toMatchObject({ phase: 'ended', endInfo: { message: '对方未加入，通话结束' } })
  expect(asked).toEqual(['hangUp'])
})

test('nobody stays alone in a call: who has left has ten seconds to come back', async () => {
  const [leaves, comes] = [events.left, events.joined]
  await situations.talking()
  await leaves?.()
  await pass(9000)
  await comes?.()
  await pass(20_000)
  await leaves?.()
  await pass(9900)
  expect(me().phase).toBe('accepted')
  await pass(200)
  expect(me()).toMatchObject({ phase: 'ended', endInfo: { message: '通话已结束' } })
  expect(asked).toEqual(['accept', 'hangUp'])
})

test('the length of a call comes from the clock', async () => {
  await situations.talking()
  await pass(56_000)
  expect(me().elapsedSeconds).toBe(61)
  expect(world.platform.wakeLock.enabled).toBe(true)
  const ended = callProvider().endCall('localHangUp')
  // The call is over here before the service has heard of it.
  expect([me().phase, rtc().microphoneOn, inCallProvider.state]).toEqual(['ended', false, false])
  await ended
  expect(records()).toMatchObject([
    { duration: 61, callType: 'Video', createUserID: PEER, needRefresh: false },
  ])
})

test.each([
  { situation: 'waiting', type: 'CANCEL', seconds: 65 },
  { situation: 'calling', type: 'RECEIVE_NOT_ACCEPT', seconds: 60 },
] as const)('a phone that falls asleep while $situation rings no more in the morning', async (row) => {
  const began = Date.now()
  await situations[row.situation]()
  setAppForeground(false)
  // The timers stand still while the phone sleeps.
  vi.setSystemTime(began + 7 * 3_600_000)
  setAppForeground(true)
  expect(me().phase).toBe('ended')
  await pass(100)
  expect(records()).toMatchObject([{ type: row.type }])
  const [record] = world.engine.store.history('private', String(PEER), 0, 1)
  expect(record?.sentTime).toBe(began + row.seconds * 1000)
})

test('the record of a call is in the chat, though the page is closed before it is stored', async () => {
  await situations.waiting()
  const insert = vi.spyOn(world.engine, 'insert').mockImplementationOnce(held)
  tell('NetCallCancel')
  await pass(10)
  expect(records()).toEqual([])
  await logIn()
  await pass(1000)
  expect(records()).toMatchObject([{ type: 'CANCEL', callId: CALL }])
  // Nothing is left that a later start would add again.
  insert.mockClear()
  await logIn()
  await pass(1000)
  expect(insert).not.toHaveBeenCalled()
})

test('a call leaves nothing behind that waits', async () => {
  await situations.ended()
  await pass(5000)
  expect(vi.getTimerCount()).toBe(0)
})

test('a covered picture is not sent, also not to somebody who comes back', async () => {
  await situations.talking()
  expect(rtc().cameraOn).toBe(true)
  tell('CommonMaskMsg', { maskUserId: ME, show: 't' })
  await pass(10)
  rtc().tell({ type: 'onUserOffline', uid: PEER, dropped: false })
  rtc().tell({ type: 'onUserJoined', uid: PEER })
  await pass(10)
  expect(rtc().cameraOn).toBe(false)
  tell('CommonMaskMsg', { maskUserId: ME, show: 'F' })
  await pass(10)
  expect(rtc().cameraOn).toBe(true)
})

test('the next call that rings does not open the camera, however the last one has ended', async () => {
  await situations.talking()
  tell('CommonMaskMsg', { maskUserId: ME, show: 'T' })
  await callProvider().hangUp()
  await situations.waiting()
  await pass(10)
  expect([rtc().microphoneOn, rtc().cameraOn]).toEqual([false, false])
})

test('a logout hangs up while the service still knows the user', async () => {
  await situations.talking()
  await moments.activitiesEnd.run()
  expect([me().phase, asked]).toEqual(['ended', ['accept', 'hangUp']])
})

test('a session that ends without the user leaves microphone and camera off, and a record of the talk', async () => {
  await situations.talking()
  await logoutLocally('您已在其它客户端登录')
  expect([rtc().microphoneOn, rtc().cameraOn, inCallProvider.state]).toEqual([false, false, false])
  await logIn()
  await pass(1000)
  expect(records()).toMatchObject([{ callId: CALL, duration: 5, needRefresh: true }])
})
