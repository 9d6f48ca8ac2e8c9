import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { after, never } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { toastQueue } from '~/ui/feedback/toast'
import { PressToTalk } from './PressToTalk'

let phone: FakePlatform
let talk: PressToTalk
const sent = vi.fn()
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const isOn = () => phone.audio.recorders.some(({ recording }) => recording)
const toasted = () => toastQueue.state?.item.message

function begin(options: Parameters<typeof installFakePlatform>[0] = {}) {
  phone = installFakePlatform(options)
  talk = new PressToTalk(sent)
}

/** Makes a method of all recorders take so long from now on. */
function slow(method: 'start' | 'stop', ms: number) {
  const create = phone.audio.createRecorder.bind(phone.audio)
  phone.audio.createRecorder = (format) => {
    const recorder = create(format)
    const run = recorder[method].bind(recorder) as () => Promise<any>
    recorder[method] = () => new Promise<any>((done) => setTimeout(() => done(run()), ms))
    return recorder
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  sent.mockReset()
  begin()
})
afterEach(async () => {
  talk.dispose()
  inCallProvider.set(false)
  await wait(10_000)
  vi.useRealTimers()
})

test('held for three and a half seconds, it sends three', async () => {
  void talk.press()
  await wait(3500)
  expect(talk.phase.state).toBe('recording')
  expect(talk.recorder.level.state).toBe(2)
  await talk.release()
  expect(sent.mock.calls).toEqual([[{ path: expect.stringContaining('voice'), seconds: 3 }]])
  expect(talk.phase.state).toBe('idle')
  expect(isOn()).toBe(false)
})

test('a short one is deleted', async () => {
  void talk.press()
  await wait(900)
  const kept = vi.spyOn(phone.files, 'delete')
  await talk.release()
  expect(sent).not.toHaveBeenCalled()
  expect(kept).toHaveBeenCalledOnce()
  expect(toasted()).toBe('录音时间太短')
})

test('lifted above the button it sends nothing, moved back it does', async () => {
  void talk.press()
  await wait(2000)
  talk.move(-70)
  expect(talk.phase.state).toBe('recording')
  talk.move(-71)
  expect(talk.phase.state).toBe('canceling')
  talk.move(10)
  expect(talk.phase.state).toBe('recording')
  talk.move(-80)
  await talk.release()
  await wait(0)
  expect(sent).not.toHaveBeenCalled()
  expect(toasted()).toBeUndefined()
  expect(isOn()).toBe(false)
})

test.each([
  ['the finger', () => void talk.release()],
  ['the page', () => talk.dispose()],
])('%s is gone before the microphone is on: it goes off at once', async (_, leave) => {
  slow('start', 1000)
  void talk.press()
  await wait(500)
  leave()
  await wait(499)
  expect(isOn()).toBe(false)
  await wait(2)
  expect(phone.audio.recorders).toHaveLength(1)
  expect(isOn()).toBe(false)
  expect(talk.phase.state).toBe('idle')
  expect(toasted()).toBeUndefined()
})

test('a finger that has left before the phone allows the microphone turns nothing on', async () => {
  vi.spyOn(phone.permissions, 'status').mockImplementation(
    () => new Promise((answer) => setTimeout(answer, 1000, 'granted')),
  )
  void talk.press()
  await wait(500)
  void talk.release()
  await wait(1000)
  expect([isOn(), talk.phase.state]).toEqual([false, 'idle'])
})

test.each([
  ['the page closes', () => talk.dispose()],
  ['a call comes', () => inCallProvider.set(true)],
  ['the app goes to the background', () => phone.lifecycle.emit('inactive', 'hidden', 'paused')],
])('the microphone goes off when %s', async (_, happen) => {
  void talk.press()
  await wait(2000)
  expect(isOn()).toBe(true)
  happen()
  await wait(0)
  expect(isOn()).toBe(false)
  expect(talk.phase.state).toBe('idle')
  await talk.release()
  expect(sent).not.toHaveBeenCalled()
})

test('a recorder that does not stop loses the message and says so; the next press works', async () => {
  slow('stop', 5000)
  void talk.press()
  await wait(4000)
  void talk.release()
  void talk.press()
  await wait(1999)
  expect(talk.phase.state).toBe('idle')
  await wait(10)
  expect(toasted()).toBe('录音失败，请重试')
  expect(talk.phase.state).toBe('recording')
  await wait(3000)
  expect(sent).not.toHaveBeenCalled()
})

test('nothing is recorded during a call', async () => {
  inCallProvider.set(true)
  await talk.press()
  expect(toasted()).toBe('正在通话中，请稍后再试')
  expect(phone.audio.recorders).toHaveLength(0)
})

test.each([
  ['granted', undefined],
  ['denied', '麦克风权限未开启，请允许后再发送语音'],
  ['permanentlyDenied', '麦克风权限未开启，请到系统设置中开启后再发送语音'],
] as const)('the press that asks for the microphone does not record: %s', async (answer, text) => {
  phone.permissions.table.microphone = 'denied'
  phone.permissions.answers.microphone = answer
  await talk.press()
  expect(toasted()).toBe(text)
  expect(phone.audio.recorders).toHaveLength(0)
  void talk.press()
  await wait(10)
  expect(isOn()).toBe(answer === 'granted')
})

test('HarmonyOS records by itself, and is told when nobody wants it any more', async () => {
  talk.dispose()
  begin({ name: 'ohos' })
  const channel = phone.channels
    .answer('native_voice_sign', 'startRecording', { success: true })
    .answer('native_voice_sign', 'stopRecording', { success: true, path: '/a.m4a', duration: 4 })
    .answer('native_voice_sign', 'resetRecording', null)
    .answer('native_voice_sign', 'getRecordingAmplitude', 8000)
  void talk.press()
  await wait(3000)
  expect(talk.recorder.level.state).toBe(4)
  await talk.release()
  expect(sent.mock.calls).toEqual([[{ path: '/a.m4a', seconds: 4 }]])

  channel.answer('native_voice_sign', 'startRecording', after(300, { success: true }))
  void talk.press()
  await wait(100)
  talk.dispose()
  expect(channel.called('native_voice_sign').at(-1)).toBe('startRecording')
  await wait(300)
  expect(channel.called('native_voice_sign').at(-1)).toBe('resetRecording')

  begin({ name: 'ohos', channels: { native_voice_sign: { startRecording: never } } })
  void talk.press()
  await wait(1000)
  expect(talk.phase.state).toBe('idle')
})
