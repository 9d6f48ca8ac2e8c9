// `testMessaging` comes first: it puts stand-ins in the place of modules that the others load.
import '~/im/testMessaging'

import { beforeEach, expect, test, vi } from 'vitest'
import type { Login } from '~/account/session/loginWork'
import { logoutLocally } from '~/account/session/logout'
import * as ai from '~/ai/public'
import { start } from '~/ai/start'
import { completeCallRecords } from '~/call/records/completeCallRecords'
import { currentCall, inCallProvider } from '~/core/appState'
import { buildSettings } from '~/core/buildSettings'
import type { JsonMap } from '~/core/json'
import { moments } from '~/core/moments'
import { connectShell } from '~/core/shell'
import { userScope } from '~/core/userScope'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { publishServerEvent } from '~/im/events/serverEvents'
import { contentOf } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { logIn, ME, pass, takePhone, world } from '~/im/testMessaging'
import { pageStack, push } from '~/navigation/navigation'
import { addPages } from '~/navigation/pages'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { after } from '~/platform/fake/FakeChannels'
import { PlaybackBlockedError } from '~/platform/Platform'
import { toastQueue } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import * as wallet from '~/wallet/public'
import { aiVoiceCall } from './AiVoiceCallSession'

const upload = vi.hoisted(() => vi.fn())
vi.mock('~/media/upload/ObjectStorageUploader', () => ({
  ObjectStorageUploader: class {
    uploadFile = upload
  },
}))
addPages({ aiAudioCall: ai.pages.aiAudioCall })

const ROBOT = 1_000_000_001
const CALL = 900_001
const bill = { callId: CALL, hangUpId: ME, billUserId: ME, duration: 61, totalBeans: 30 }

const asked: string[] = []
const call = () => aiVoiceCall()
const audio = () => world.platform.audio
const isOn = () => audio().recorders.some(({ recording }) => recording)
const toasts = () => world.toast.mock.calls.flat()
const reply = () => publishServerEvent('AIRobotReplyAudio', { audioUrl: 'speech/a.mp3' })
const dialogs = () => layers.state.layers.filter(({ leaving }) => !leaving).length

/** Lets the service say how long the user's coins will last. */
const remind = (fields: JsonMap) =>
  publishServerEvent('NetCallBalanceRemind', {
    ...{
      callId: CALL,
      duration: 0,
      tips: '充值后可继续通话',
      enough: 'False',
      freeUser: 'False',
      userIds: [ME],
    },
    ...fields,
  })

/** Sets how loud it is at the microphone from now on. */
function sound(level: number) {
  for (const recorder of audio().recorders) if (recorder.recording) recorder.level = level
}
async function say(ms = 1000) {
  sound(-10)
  await pass(ms)
  sound(-60)
  await pass(1800)
}
/** What a call has left behind: devices, files, timers and marks. */
const left = () => ({
  recorders: audio().recorders.filter(({ recording }) => recording).length,
  players: audio().players.filter(({ disposed }) => !disposed).length,
  files: world.platform.files.count,
  timers: vi.getTimerCount(),
  isInCall: inCallProvider.state || currentCall.state !== null || world.platform.wakeLock.enabled,
})
const NOTHING = { recorders: 0, players: 0, files: 0, timers: 0, isInCall: false }
const records = () =>
  world.engine.store
    .history('private', String(ROBOT), 0, 100)
    .map((message) => contentOf(parseImMessage(message), 'PhoneRecord'))

beforeEach(async () => {
  connectShell({ toast: (text) => world.toast(text) })
  await takePhone()
  await logIn()
  // Waits until all that begins with a login is done.
  await pass(60_000)
  asked.length = 0
  upload.mockReset().mockResolvedValue('user/message/7/take.m4a')
  world.asked = (name) => void asked.push(name)
  const party = (userId: number) => ChatUser.make({ userId, nickname: `用户${userId}` })
  world.answers.set('create', () => ({ callId: CALL, callerInfo: party(ME), receiverInfo: party(ROBOT) }))
  world.answers.set('speak', () => null)
  world.answers.set('hangUp', () => bill)
})

test('a call: the user speaks, the companion answers aloud, is interrupted, and the chat remembers the price', async () => {
  await call().startVoiceCall(ROBOT)
  expect(push).toHaveBeenLastCalledWith('/ai-audio-call')
  expect(call().state).toMatchObject({ phase: 'accepted', callId: CALL, peer: { userId: ROBOT } })
  expect([currentCall.state, world.platform.wakeLock.enabled]).toEqual([
    { callId: CALL, partnerId: ROBOT },
    true,
  ])

  await say()
  expect([call().state.chatState, isOn(), asked.filter((name) => name === 'speak').length]).toEqual([
    ...['botProcessing', false, 1],
  ])
  reply()
  await pass(10)
  expect(audio().player).toMatchObject({
    state: 'playing',
    source: expect.stringMatching(/^http.*\/speech\/a.mp3$/),
  })
  expect([call().state.chatState, isOn()]).toEqual(['botSpeak', false])
  call().interruptAiSpeech()
  await pass(10)
  expect([call().state.chatState, isOn(), audio().player?.state]).toEqual(['idle', true, 'stopped'])

  await say()
  reply()
  await pass(10)
  audio().player?.complete()
  await pass(10)
  expect([call().state.chatState, isOn()]).toEqual(['idle', true])

  expect(call().state.elapsedSeconds).toBeGreaterThan(4)
  await call().hangUp()
  expect([isOn(), toasts()]).toEqual([false, ['通话结束']])
  await pass(1000)
  expect([call().state.phase, left()]).toEqual(['none', NOTHING])
  expect(records()).toMatchObject([
    { callId: CALL, type: 'CONMMUNICATION_FINISH', duration: 61, totalBeans: 30, createUserID: ME },
  ])
})

test('a companion whose answer does not come is talked to again, and heard when it comes late', async () => {
  await call().startVoiceCall(ROBOT)
  await say()
  await pass(28_000)
  expect([call().state.chatState, isOn()]).toEqual(['botProcessing', false])
  await pass(2000)
  expect([call().state.chatState, isOn()]).toEqual(['idle', true])
  reply()
  await pass(10)
  expect([call().state.chatState, audio().player?.state]).toEqual(['botSpeak', 'playing'])
})

test.each([
  [
    'refuses the microphone',
    () => Object.assign(world.platform.permissions.table, { microphone: 'denied' }),
    '无法获取麦克风权限，请到设置中开启',
  ],
  [
    'has none that works',
    () => Object.assign(audio(), { microphoneError: new Error('in use') }),
    '麦克风不可用，请检查后重试',
  ],
  ['is in another call', () => inCallProvider.set(true), '正在通话中，请稍后再试'],
])('whoever %s pays for no call', async (_what, happen, words) => {
  happen()
  await call().startVoiceCall(ROBOT)
  inCallProvider.set(false)
  expect([toasts(), asked, call().state.phase]).toEqual([[words], [], 'none'])
})

test('whoever is in a call in another window pays for no second one', async () => {
  world.platform.turns.taken.add(`calls of ${ME}`)
  await call().startVoiceCall(ROBOT)
  expect([toasts(), asked, call().state.phase]).toEqual([['正在通话中，请稍后再试'], [], 'none'])
  world.platform.turns.taken.clear()
  await call().startVoiceCall(ROBOT)
  expect([...world.platform.turns.taken]).toEqual([`calls of ${ME}`])
  await call().hangUp()
  expect(world.platform.turns.taken.size).toBe(0)
})

test('an answer that the phone holds back until a touch is kept for one', async () => {
  await call().startVoiceCall(ROBOT)
  await say()
  reply()
  await pass(10)
  audio().player?.complete()
  await pass(10)
  await say()
  audio().playError = new PlaybackBlockedError()
  reply()
  await pass(5000)
  expect(call().state).toMatchObject({ chatState: 'botSpeak', waitsForTouch: true })
  audio().playError = null
  call().hearAnswer()
  await pass(10)
  expect(call().state).toMatchObject({ chatState: 'botSpeak', waitsForTouch: false })
  expect(audio().player?.state).toBe('playing')
  audio().player?.complete()
  await pass(10)
  expect(call().state.chatState).toBe('idle')
})

test.each([
  ['another has begun', () => inCallProvider.set(true)],
  ['the user has left the page', (page: AbortController) => page.abort()],
])('two taps make one call, which is given up when %s meanwhile', async (_what, happen) => {
  const page = new AbortController()
  world.answers.set('create', after(1000, { callId: CALL }))
  void call().startVoiceCall(ROBOT, page.signal)
  void call().startVoiceCall(ROBOT, page.signal)
  await pass(600)
  expect(toasts()).toEqual(['正在呼叫对方，等待接通'])
  happen(page)
  await pass(1000)
  inCallProvider.set(false)
  expect([asked, call().state.phase, isOn(), records()]).toEqual([['create', 'hangUp'], 'none', false, []])
})

test('whoever has left a call that was slow to begin can call another companion at once', async () => {
  const page = new AbortController()
  world.answers.set('create', after(5000, { callId: CALL }))
  void call().startVoiceCall(ROBOT, page.signal)
  await pass(1000)
  page.abort()
  void call().startVoiceCall(ROBOT + 1)
  await pass(1000)
  world.answers.set('create', after(5000, { callId: CALL + 1 }))
  const withdraw = vi.spyOn(toastQueue, 'withdraw')
  await pass(5000)
  expect(withdraw).not.toHaveBeenCalled()
  await pass(5000)
  expect(asked.slice(0, 3)).toEqual(['create', 'create', 'hangUp'])
  expect(call().state).toMatchObject({ phase: 'accepted', callId: CALL + 1, peer: { userId: ROBOT + 1 } })
})

test.each([
  [1001, '', '余额不足', 1],
  [1011, '', '余额不足', 1],
  [1005, '', null, 1],
  [1401, '', '亲密等级达到lv3才能语音通话哦', 0],
  [2502, '', null, 1],
  [1002, '她睡了', '她睡了', 0],
  [1002, '', '发起通话失败，请重试', 0],
  [null, '', '发起通话失败，请重试', 0],
  // Nothing is sold over the page to which the user has gone on.
  [1011, '30', '余额不足', 0, 'a call'],
  [1401, '', '亲密等级达到lv3才能语音通话哦', 0, 'a call'],
])('the refusal %o "%s" reads "%s"', async (code, message, words, opened, next = '') => {
  world.answers.set('create', () => {
    if (next) layers.setPage(next)
    throw code === null ? new TransportError('connectionError') : new ApiError(code, message)
  })
  void call().startVoiceCall(ROBOT)
  await pass(100)
  await vi.dynamicImportSettled()
  expect([toasts(), dialogs(), call().state.phase]).toEqual([words === null ? [] : [words], opened, 'none'])
  for (const { id } of layers.state.layers) layers.close(id)
  layers.setPage(null)
})

/** Moments of a call: how a call gets there, and how many requests for an answer the service has got by then. */
const moment: Record<string, { questions: number; reach: () => Promise<unknown> }> = {
  'the user says nothing': { questions: 0, reach: () => pass(300) },
  'the user speaks': {
    questions: 0,
    async reach() {
      sound(-10)
      await pass(400)
    },
  },
  "the user's words are on their way": {
    questions: 0,
    async reach() {
      upload.mockImplementation(() => new Promise((done) => setTimeout(done, 5000, 'a')))
      await say()
    },
  },
  'the companion thinks': { questions: 1, reach: () => say() },
  'the companion speaks': {
    questions: 1,
    async reach() {
      await say()
      reply()
      await pass(10)
    },
  },
}
const ends: Record<string, () => unknown> = {
  'the user hangs up': () => call().hangUp(),
  'the user logs out': () => moments.activitiesEnd.run(),
  'the login ends': () => userScope.end(),
}
test.each(Object.keys(moment).flatMap((when) => Object.keys(ends).map((end) => [end, when] as const)))(
  'all is off at once when %s while %s, whatever comes later',
  async (end, when) => {
    const files = world.platform.files.count
    await call().startVoiceCall(ROBOT)
    await moment[when]?.reach()
    const session = call()
    void ends[end]?.()
    await pass(0)
    expect([isOn(), left().players, left().isInCall]).toEqual([false, 0, false])
    reply()
    session.interruptAiSpeech()
    await pass(10_000)
    expect([session.state.phase, isOn(), left().players, world.platform.files.count]).toEqual([
      'none',
      false,
      0,
      files,
    ])
    expect(asked.filter((name) => name === 'speak')).toHaveLength(moment[when]?.questions ?? -1)
  },
)

test('a page that is closed has hung up before it does anything else, and leaves a record', async () => {
  await call().startVoiceCall(ROBOT)
  asked.length = 0
  world.platform.lifecycle.emit('detached')
  await Promise.resolve()
  expect(asked).toEqual(['hangUp'])
  await pass(100)
  expect(records()).toMatchObject([{ createUserID: ME, needRefresh: true }])
})

test('a login on another device ends the call, whose record is there after the next login here', async () => {
  await call().startVoiceCall(ROBOT)
  await pass(5000)
  await logoutLocally()
  await logIn()
  await pass(1000)
  expect(records()).toMatchObject([{ createUserID: ME, duration: 5, needRefresh: true }])
})

/** Looks for a call that goes on without anybody, as the app does each minute, and gives what the service hears. */
async function lookAndPass(ms = 60_000) {
  asked.length = 0
  const run = new AbortController()
  start({ signal: run.signal } as Login)
  void moments.heartbeat.run()
  await pass(ms)
  run.abort()
  return asked.filter((name) => ['create', 'hangUp'].includes(name))
}

test('a call that is still asked for when the page closes is asked for once, and ended by the next start', async () => {
  let lose = (_: Error) => {}
  const { create } = Object.fromEntries(world.answers)
  world.answers.set('create', () => new Promise((_, fail) => (lose = fail)))
  void call().startVoiceCall(ROBOT)
  await pass(100)
  world.platform.lifecycle.emit('detached')
  lose(new TransportError('connectionError'))
  await pass(100)
  expect(asked.filter((name) => name === 'create')).toHaveLength(1)
  world.answers.set('create', create ?? expect.fail())
  // The service may be slow to begin the first.
  expect([await lookAndPass(30_000), await lookAndPass(), await lookAndPass()]).toEqual([
    [],
    ['create', 'hangUp'],
    [],
  ])
})

test('a call whose answer is lost is asked for once where each request would cost coins', async () => {
  vi.spyOn(buildSettings, 'chargesOnce', 'get').mockReturnValue(false)
  world.answers.set('create', () => {
    throw new TransportError('connectionError')
  })
  await call().startVoiceCall(ROBOT)
  expect([asked.filter((name) => name === 'create').length, await lookAndPass()]).toEqual([1, []])
})

test('a call that has outlived the app is ended, but none that goes on in a window', async () => {
  await call().startVoiceCall(ROBOT)
  expect(await lookAndPass()).toEqual([])
  userScope.end()
  await logIn()
  await pass(1000)
  world.platform.turns.taken.add(`calls of ${ME}`)
  expect(await lookAndPass()).toEqual([])
  world.platform.turns.taken.clear()
  expect([await lookAndPass(), await lookAndPass()]).toEqual([['hangUp'], []])
})

test('whoever pulls out their headphones is heard again at once', async () => {
  await call().startVoiceCall(ROBOT)
  await pass(300)
  const lost = audio().recorders.at(-1) ?? expect.fail()
  lost.isLost = true
  await pass(300)
  expect([lost.recording, isOn()]).toEqual([false, true])
  await say()
  expect(asked).toContain('speak')
})

test('a microphone that is gone for good ends the call', async () => {
  await call().startVoiceCall(ROBOT)
  audio().microphoneError = new Error('unplugged')
  await pass(31_000)
  expect([toasts(), call().state.phase]).toEqual([['麦克风不可用，通话结束'], 'none'])
  expect(asked).toContain('hangUp')
})

test.each([
  ['was offline', () => world.engine.setStatus('unconnected')],
  ['has slept', () => vi.setSystemTime(Date.now() + 20_000)],
])('a call ends when the phone %s for long: nobody has heard the user', async (_what, happen) => {
  await call().startVoiceCall(ROBOT)
  world.engine.setStatus('unconnected')
  await pass(8000)
  world.engine.setStatus('connected')
  await pass(60_000)
  expect([call().state.phase, isOn()]).toEqual(['accepted', true])
  happen()
  await pass(12_000)
  expect([toasts(), call().state.phase, isOn()]).toEqual([['通话已结束'], 'none', false])
  expect(asked).toContain('hangUp')
})

test('a call in which the user falls asleep ends: no microphone listens all night', async () => {
  await call().startVoiceCall(ROBOT)
  await pass(9 * 60_000)
  await say()
  await pass(9 * 60_000)
  expect([call().state.phase, isOn()]).toEqual(['accepted', true])
  await pass(2 * 60_000)
  expect([toasts(), call().state.phase, isOn()]).toEqual([['通话已结束'], 'none', false])
  expect(asked).toContain('hangUp')
})

test('a hang-up that the service has not heard is repeated, and the record gets its bill', async () => {
  await call().startVoiceCall(ROBOT)
  await pass(5000)
  world.answers.set('hangUp', () => {
    throw new TransportError('connectionError')
  })
  await call().hangUp()
  expect(records()).toMatchObject([{ duration: 5, needRefresh: true }])
  await pass(10_000)
  world.answers.set('hangUp', () => bill)
  void moments.networkBack.run()
  await pass(100)
  expect(records()).toMatchObject([{ duration: 61, totalBeans: 30, needRefresh: false }])
  const times = asked.length
  await pass(600_000)
  void completeCallRecords(userScope.signal)
  await pass(100)
  expect(asked.length).toBe(times)
})

test('a call with a companion that was deleted meanwhile ends, and the user reads why', async () => {
  await call().startVoiceCall(ROBOT)
  world.answers.set('speak', () => {
    throw new ApiError(2501, '该AI伙伴已下线')
  })
  await say()
  await pass(1000)
  expect([toasts(), call().state.phase, isOn()]).toEqual([['该AI伙伴已下线，通话结束'], 'none', false])
  expect(asked).toContain('hangUp')
})

test('who runs out of coins in a call is offered some, once at a time', async () => {
  await call().startVoiceCall(ROBOT)
  world.answers.set('speak', () => {
    throw new ApiError(1001, '余额不足')
  })
  await say()
  await vi.dynamicImportSettled()
  await say()
  expect([toasts(), dialogs(), call().state.chatState]).toEqual([['余额不足'], 1, 'idle'])
  for (const { id } of layers.state.layers) layers.close(id)
})

const buy = () => void wallet.sellOverPage(() => new Promise(() => {}))
const buyWhenRefused = () => {
  vi.spyOn(wallet, 'showRechargeFastBottomSheet').mockResolvedValue(true)
  world.answers.set('speak', () => {
    throw new ApiError(1001, '余额不足')
  })
  return say()
}
const leavePage = () => Object.assign(pageStack.top ?? {}, { signal: new AbortController().signal })

test.each([
  ['the user buys none', () => {}, 'none', ['余额不足，通话结束']],
  ['the service has got some', () => remind({ enough: 'True' }), 'accepted', []],
  ['the user buys some', () => call().clearBalanceReminder(), 'accepted', []],
  ['some come that were bought elsewhere', () => moments.coinsBought.run(), 'accepted', []],
  ['the user buys some as a sentence is refused', buyWhenRefused, 'accepted', []],
  ['the user is still paying', buy, 'accepted', []],
  ['the user has gone back to the call', () => [buy(), leavePage()], 'none', ['余额不足，通话结束']],
])(
  'who runs out of coins sees how long the call still lasts, and %s',
  async (_what, happen, phase, words) => {
    await call().startVoiceCall(ROBOT)
    await pass(3000)
    remind({ callId: CALL + 1, duration: 5 })
    remind({ duration: 60 })
    await pass(10_000)
    expect(call().state.balanceReminder).toMatchObject({ duration: 50, tips: '充值后可继续通话' })
    await happen()
    await pass(52_000)
    expect([call().state.phase, toasts()]).toEqual([phase, words])
  },
)

test.each([
  ['the call', CALL],
  ['no call', 0],
])(
  'who is short of coins is warned, also before the answer on a slow line, where the warning names %s',
  async (_, callId) => {
    const { create } = Object.fromEntries(world.answers)
    world.answers.set('create', () => new Promise((done) => setTimeout(() => done(create?.({})), 5000)))
    void call().startVoiceCall(ROBOT)
    await pass(4000)
    remind({ callId, duration: 60 })
    await pass(2000)
    expect(call().state).toMatchObject({ phase: 'accepted', balanceReminder: { callId } })
    remind({ callId, duration: 20 })
    await pass(22_000)
    expect([call().state.phase, toasts().at(-1)]).toEqual(['none', '余额不足，通话结束'])
  },
)

test('an hour leaves nothing behind', async () => {
  await call().startVoiceCall(ROBOT)
  for (let minute = 0; minute < 60; minute++) {
    await say(5000)
    reply()
    await pass(8000)
    if (minute % 3) audio().player?.complete()
    else call().interruptAiSpeech()
    await pass(45_200)
  }
  expect(call().state.elapsedSeconds).toBeGreaterThan(3590)
  await call().hangUp()
  await pass(1000)
  expect(left()).toEqual(NOTHING)
})
