import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { inCallProvider } from '~/core/appState'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import * as toast from '~/ui/feedback/toast'
import { profileApi } from '../profileApi'
import * as devices from './VoiceSignDevice'
import { VoiceSignRecorder } from './VoiceSignRecorder'

let phone: ReturnType<typeof installFakePlatform>
let page: AbortController
let toasts: string[]
/** What the recorder has asked of the phone, in order. */
let log: string[]
let opened: (allowed: boolean) => void
let stopped: (path: string) => void
let playbackEnded: () => void
let recorder: VoiceSignRecorder

beforeEach(() => {
  vi.useFakeTimers()
  phone = installFakePlatform()
  page = new AbortController()
  toasts = []
  log = []
  vi.spyOn(toast, 'showToast').mockImplementation((text) => void toasts.push(text))
  vi.spyOn(devices, 'createVoiceSignDevice').mockReturnValue({
    start: () =>
      new Promise((resolve) => {
        opened = resolve
        log.push('start')
      }),
    stop: () =>
      new Promise((resolve) => {
        stopped = (path) => resolve({ path, seconds: 0, message: '' })
        log.push('stop')
      }),
    reset: () => void log.push('reset'),
    async play(_, ended) {
      playbackEnded = ended
      log.push('play')
    },
    stopPlayback: () => void log.push('silence'),
    dispose: () => void log.push('dispose'),
  })
  recorder = new VoiceSignRecorder(page.signal)
})
afterEach(() => {
  page.abort()
  inCallProvider.set(false)
  vi.useRealTimers()
})

const settle = () => vi.advanceTimersByTimeAsync(0)
const phase = () => recorder.state.phase
async function record(seconds: number) {
  void recorder.press()
  opened(true)
  await settle()
  await vi.advanceTimersByTimeAsync(seconds * 1000)
  void recorder.release()
  stopped('a.wav')
  await settle()
}

test('the microphone is let go wherever the finger is lifted', async () => {
  // The finger is lifted while the microphone is being opened.
  void recorder.press()
  void recorder.release()
  opened(true)
  await settle()
  expect([phase(), log, toasts]).toEqual(['idle', ['start', 'reset'], ['录制时长不足3秒哦']])

  // The finger is lifted too early.
  await record(2)
  expect([phase(), log.slice(2), toasts.length]).toEqual(['idle', ['start', 'stop', 'reset'], 2])

  // The page closes while the microphone is being opened.
  void recorder.press()
  page.abort()
  opened(true)
  await settle()
  expect(log.slice(5)).toEqual(['start', 'dispose', 'reset'])
})

test('thirty seconds end by themselves, and the finger that is lifted later changes nothing', async () => {
  await record(31)
  expect([recorder.state, log]).toEqual([
    { phase: 'recorded', seconds: 30, submitting: false },
    ['start', 'stop'],
  ])
})

test('a phone that is locked while it records listens no longer, and keeps what was said', async () => {
  void recorder.press()
  opened(true)
  await settle()
  await vi.advanceTimersByTimeAsync(5000)
  phone.lifecycle.emit('paused')
  stopped('a.wav')
  await settle()
  expect([recorder.state, log]).toEqual([
    { phase: 'recorded', seconds: 5, submitting: false },
    ['start', 'stop'],
  ])
})

test('a late end of a playback does not touch the next recording', async () => {
  await record(4)
  void recorder.play()
  await vi.advanceTimersByTimeAsync(2000)
  expect(recorder.state).toMatchObject({ phase: 'playing', seconds: 2 })
  recorder.discard()
  void recorder.press()
  opened(true)
  await settle()
  playbackEnded()
  expect(phase()).toBe('recording')
})

test('a call ends recording and playback, and none begins while it lasts', async () => {
  await record(4)
  void recorder.play()
  await settle()
  inCallProvider.set(true)
  expect([recorder.state.phase, recorder.state.seconds, log.at(-1)]).toEqual(['recorded', 4, 'silence'])
  recorder.discard()
  log = []
  await recorder.press()
  expect([phase(), log]).toEqual(['idle', []])
})

test('a refused microphone is told', async () => {
  void recorder.press()
  opened(false)
  await settle()
  expect([phase(), toasts]).toEqual(['idle', ['无法获取到录音权限，请手动到设置中开启']])
})

test('whoever has left the page by then reads that their recording was not handed in', async () => {
  await record(5)
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockImplementation(async () => {
    page.abort()
    throw new Error('录音上传失败')
  })
  await recorder.submit()
  expect(toasts).toEqual(['上传失败，请稍后重试：录音上传失败'])
})

test('hands in what was recorded once, and keeps it when that fails', async () => {
  await record(5)
  const upload = vi
    .spyOn(ObjectStorageUploader.prototype, 'uploadFile')
    .mockRejectedValue(new Error('录音上传失败'))
  const save = vi.spyOn(profileApi, 'requestUpdateVoice').mockResolvedValue(null)
  const [first, second] = [recorder.submit(), recorder.submit()]
  recorder.discard()
  expect(await Promise.all([first, second])).toEqual([false, false])
  expect([upload.mock.calls.length, phase(), toasts]).toEqual([
    1,
    'recorded',
    ['上传失败，请稍后重试：录音上传失败'],
  ])
  upload.mockResolvedValue('user/message/1/a.wav')
  expect(await recorder.submit()).toBe(true)
  expect(save).toHaveBeenCalledExactlyOnceWith({ voiceUrl: 'user/message/1/a.wav', length: 5 })
})
