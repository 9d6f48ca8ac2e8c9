import { beforeEach, expect, test, vi } from 'vitest'
import { userIdProvider } from '~/core/session'
import { BrowserRtcEngine } from '~/platform/browser/rtc/BrowserRtcEngine'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { toastQueue } from '~/ui/feedback/toast'
import { AgoraService } from './AgoraService'
import { NO_CHANNEL } from './RtcState'

let phone: FakePlatform
let rtc: AgoraService
let heard: string[]
const forever = new AbortController().signal
const params = { callId: 5, channelId: 'c5', token: 't5', optionalUid: -1, localRealUser: true }

function start(name: 'android' | 'ohos' = 'android') {
  phone = installFakePlatform({ name })
  userIdProvider.set(7)
  rtc = new AgoraService()
  heard = []
  const hear =
    (name: string) =>
    (...details: unknown[]) =>
      heard.push([name, ...details].join(' '))
  for (const hook of ['onJoined', 'onLeft', 'onRemoteLeft', 'onConnectionLost', 'onError'] as const) {
    rtc.hooks[hook] = hear(hook)
  }
  rtc.setCallParams(params)
}
beforeEach(() => start())

const isSilent = () => !phone.rtc.microphoneOn && !phone.rtc.cameraOn

/** Makes a step of the engine wait until the returned function is called. */
function hold(step: 'configure' | 'openDevices' | 'joinChannel' | 'leaveChannel') {
  let goOn = () => {}
  const held = new Promise<void>((resolve) => {
    goOn = resolve
  })
  phone.rtc.answer[step] = () => held
  return () => {
    delete phone.rtc.answer[step]
    goOn()
  }
}
const settled = () => soon(() => new Promise((next) => setTimeout(next)))

test('whenever somebody leaves, microphone and camera are off at once and stay off', async () => {
  for (const step of ['configure', 'openDevices', 'joinChannel'] as const) {
    for (const way of ['leaves', 'aborts'] as const) {
      start()
      const goOn = hold(step)
      const call = new AbortController()
      const joined = rtc
        .openDevices(true, call.signal)
        .then((open) => open && rtc.joinChannel(true, call.signal))
      await settled()
      if (way === 'leaves') void rtc.leaveChannel()
      else call.abort()
      expect(way === 'leaves' ? isSilent() : true, `${way} during ${step}`).toBe(true)
      goOn()
      expect(await joined, `${way} during ${step}`).toBe(false)
      await settled()
      if (way === 'aborts') await rtc.leaveChannel()
      expect([isSilent(), phone.rtc.joined], `${way} during ${step}`).toEqual([true, null])
      expect(heard.filter((line) => line.startsWith('onError'))).toEqual([])
    }
  }
})

test('the next call waits for the end of the last one, and hears nothing of it', async () => {
  await rtc.joinChannel(true, forever)
  const tellOld = phone.rtc.listener
  const goOn = hold('leaveChannel')
  void rtc.leaveChannel()
  expect([isSilent(), rtc.state]).toEqual([true, { ...NO_CHANNEL, initialized: true }])
  rtc.setCallParams({ ...params, channelId: 'c6', optionalUid: 12 })
  const next = rtc.joinChannel(false, forever)
  await settled()
  expect(phone.rtc.joined).toBeNull()
  goOn()
  expect(await next).toBe(true)
  expect(phone.rtc.joined).toMatchObject({ channelId: 'c6', uid: 12, isVideo: false, camera: false })
  tellOld?.({ type: 'onConnectionLost' })
  expect(heard).toEqual([])
  phone.rtc.tell({ type: 'onConnectionLost' })
  expect(heard).toEqual(['onConnectionLost'])
})

test('a user who calls again at once keeps the devices of the new call', async () => {
  const goOn = hold('joinChannel')
  void rtc.joinChannel(true, forever)
  await settled()
  void rtc.leaveChannel()
  rtc.setCallParams(params)
  const opened = rtc.openDevices(true, forever)
  await settled()
  goOn()
  expect([await opened, phone.rtc.microphoneOn]).toEqual([true, true])
  await settled()
  expect(phone.rtc.microphoneOn).toBe(true)
})

test('two joins are one, and each begins anew', async () => {
  expect(await Promise.all([rtc.joinChannel(true, forever), rtc.joinChannel(true, forever)])).toEqual([
    true,
    true,
  ])
  expect(phone.rtc.log.filter((step) => step === 'joinChannel')).toHaveLength(1)
  expect(phone.rtc.joined).toMatchObject({ uid: 7, camera: true })
  await rtc.muteLocalAudio(true)
  await rtc.leaveChannel()
  rtc.setCallParams(params)
  await rtc.joinChannel(false, forever)
  expect(rtc.state).toMatchObject({
    muted: false,
    speakerOn: false,
    localVideoEnabled: false,
  })
})

test('a user who has not proved their name sends no picture, whatever is asked for', async () => {
  rtc.setCallParams({ ...params, localRealUser: false })
  await rtc.joinChannel(true, forever)
  expect(phone.rtc.cameraOn).toBe(false)
  await rtc.enableLocalVideo(true)
  await rtc.switchCamera()
  expect([phone.rtc.cameraOn, rtc.state.localVideoReady]).toEqual([false, false])
  expect(phone.rtc.log).not.toContain('switchCamera')
})

test('where the browser ignores how loud a call shall be, the button for it says so', async () => {
  const voice = Object.defineProperty({} as HTMLAudioElement, 'volume', { get: () => 1, set() {} })
  const engine = new BrowserRtcEngine('', voice)
  phone.rtc.answer.setSpeakerphone = () => engine.setSpeakerphone({ enable: true })
  const toast = vi.spyOn(toastQueue, 'enqueue')
  await rtc.joinChannel(false, forever)
  await rtc.setSpeakerphone(true)
  expect(rtc.state.speakerOn).toBe(false)
  expect(toast.mock.calls.map(([text]) => text)).toEqual(['此浏览器不支持切换免提，\n请用音量键调节'])
})

test('a failure is told in its own words, and the user may try again', async () => {
  phone.rtc.answer.openDevices = async () => Promise.reject(new Error('没有麦克风'))
  expect(await rtc.openDevices(true, forever)).toBe(false)
  phone.rtc.answer.joinChannel = async () => Promise.reject(new Error('线路忙'))
  expect([await rtc.joinChannel(true, forever), rtc.state.joining, isSilent()]).toEqual([false, false, true])
  phone.rtc.answer.joinChannel = async () => {}
  expect(await rtc.joinChannel(true, forever)).toBe(true)
  phone.rtc.tell({ type: 'onError', errorCode: 17, message: ' ' })
  await rtc.leaveChannel()
  expect(await rtc.joinChannel(true, forever)).toBe(false)
  expect(heard).toEqual([
    ...['onError 没有麦克风', 'onError 线路忙', 'onError code=17', 'onLeft', 'onError 通话参数不完整'],
  ])
})

test('the own picture is shown when it comes, else after a moment, and once', async () => {
  const shown = vi.fn()
  rtc.hooks.onLocalVideoReady = shown
  vi.useFakeTimers()
  await rtc.joinChannel(true, forever)
  phone.rtc.tell({ type: 'onFirstLocalVideoFrame', width: 0, height: 0 })
  vi.advanceTimersByTime(299)
  expect(shown).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  phone.rtc.tell({ type: 'onFirstLocalVideoFrame', width: 480, height: 960 })
  vi.useRealTimers()
  expect(shown).toHaveBeenCalledOnce()
})

test('HarmonyOS needs no token, and never says that somebody was dropped', async () => {
  for (const [name, joins, left] of [
    ['android', false, 'onRemoteLeft 9 true'],
    ['ohos', true, 'onRemoteLeft 9 false'],
  ] as const) {
    start(name)
    rtc.setCallParams({ ...params, token: '' })
    expect(await rtc.joinChannel(true, forever)).toBe(joins)
    rtc.setCallParams(params)
    await rtc.joinChannel(true, forever)
    phone.rtc.tell({ type: 'onUserOffline', uid: 9, dropped: true })
    expect(heard.at(-1)).toBe(left)
  }
})
