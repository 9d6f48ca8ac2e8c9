import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { popupQueue } from '~/navigation/PopupQueue'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { never, refused } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import * as toast from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { verifyAgreementProvider } from './VerifyAgreementNotifier'
import { CertificationToken, verificationApi } from './verificationApi'
import { startRealPersonVerificationFromChat } from './verifyFromChat'

let phone: FakePlatform
let saved: unknown[]
const page = new AbortController().signal

beforeEach(() => {
  phone = installFakePlatform()
  saved = []
  vi.spyOn(toast, 'showToast').mockImplementation(() => {})
  vi.spyOn(verificationApi, 'getCertificationToken').mockResolvedValue(
    CertificationToken.make({ need: true }),
  )
  vi.spyOn(verificationApi, 'saveCertificationResult').mockImplementation(async (request) => {
    saved.push(request)
    return null
  })
})
afterEach(() => {
  userScope.end()
  layers.setPage(null)
  vi.useRealTimers()
})

const name = () => verifyAgreementProvider().verifyRealName('realName', ' 陈屿 ', '110101199001010015', page)
const face = () => verifyAgreementProvider().verifyRealHead('realHeadCheck', page)
const answer = (value: unknown) => phone.channels.answer('native_realname', 'startRealName', value as never)

test.each([
  [{ shouldSave: 1 }, '认证成功'],
  [{ shouldSave: 'true', status: 'fail' }, '认证失败'],
  [{ status: 'cancel' }, '认证取消'],
  [{ status: 'cancel', message: '您已退出' }, '您已退出'],
  [{ reason: 5 }, '实名认证启动失败'],
  [null, '认证失败'],
  [refused('7', '摄像头被占用'), '摄像头被占用'],
  [refused('timeout', 'The phone does not answer native_realname.startRealName'), '认证响应超时，请重试'],
])('the phone answers %j: %s', async (given, message) => {
  answer(given)
  const success = message === '认证成功'
  expect(await name()).toEqual({ success, message })
  const request = { authType: 'RealName', realName: '陈屿', certNum: '110101199001010015' }
  expect(saved).toEqual(success ? [request] : [])
  expect(verifyAgreementProvider().state.busy).toBe(false)
})

test('without a face check the result is saved at once, and the camera is asked for only with one', async () => {
  phone.permissions.table.camera = 'denied'
  expect((await face()).message).toBe('请先开启相机权限')
  vi.mocked(verificationApi.getCertificationToken).mockResolvedValue(CertificationToken.missing)
  expect((await face()).success).toBe(true)
  expect([saved, phone.channels.calls.length]).toEqual([
    [{ authType: 'RealHeadCheck', realName: '', certNum: '' }],
    0,
  ])
})

test('whoever passes a check from a chat is no longer invited to it', async () => {
  vi.mocked(verificationApi.getCertificationToken).mockResolvedValue(CertificationToken.missing)
  await startRealPersonVerificationFromChat(page, () => {})
  expect([saved.length, popupQueue().verified.state]).toEqual([1, 1])
})

test.each<[string, (left: AbortController) => void]>([
  ['for a page that has been closed', (left) => left.abort()],
  ['over a call that has been taken', () => layers.setPage('a call')],
])('no camera opens %s meanwhile', async (_, leave) => {
  const left = new AbortController()
  const checking = verifyAgreementProvider().verifyRealHead('realHead', left.signal)
  leave(left)
  expect((await checking).success).toBe(false)
  expect([phone.channels.calls.length, saved]).toEqual([0, []])
})

test('the button of the next page is free, though the service has not answered the one before', async () => {
  vi.mocked(verificationApi.getCertificationToken).mockImplementation(
    (_, { signal } = {}) =>
      new Promise((_, fail) => signal?.addEventListener('abort', () => fail(signal.reason))),
  )
  const checking = face()
  layers.setPage('another page')
  await checking
  expect(verifyAgreementProvider().state.busy).toBe(false)
})

test('a check that passes after the page has stopped waiting is saved all the same, unless the user has begun anew', async () => {
  vi.useFakeTimers()
  for (const begunAnew of [false, true]) {
    let pass = (_: unknown) => {}
    answer(() => new Promise((resolve) => (pass = resolve)))
    const waiting = name()
    await vi.advanceTimersByTimeAsync(25_000)
    expect(await waiting).toEqual({ success: false, message: '认证响应超时，请重试' })
    if (begunAnew) {
      answer(never)
      void name()
      await vi.advanceTimersByTimeAsync(0)
    }
    saved = []
    pass({ shouldSave: true })
    await vi.advanceTimersByTimeAsync(0)
    expect(saved.length).toBe(begunAnew ? 0 : 1)
  }
})

test.each<[string, given: object, refusal: Error | null, reason: string]>([
  ['the phone', { message: '光线太暗' }, null, '光线太暗'],
  ['the service', { shouldSave: true }, new ApiError(400, '头像不是本人'), '头像不是本人'],
])('who shows their face for longer than the page waits reads why %s refuses it', async (...row) => {
  vi.useFakeTimers()
  const [, given, refusal, reason] = row
  if (refusal) vi.mocked(verificationApi.saveCertificationResult).mockRejectedValue(refusal)
  let end = (_: unknown) => {}
  answer(() => new Promise((resolve) => (end = resolve)))
  const waiting = name()
  await vi.advanceTimersByTimeAsync(25_000)
  await waiting
  end(given)
  await vi.advanceTimersByTimeAsync(0)
  expect(vi.mocked(toast.showToast).mock.calls.map(([text]) => text)).toEqual([reason])
})

test('nobody has to show their face again because an answer was lost', async () => {
  vi.useFakeTimers()
  answer({ shouldSave: true })
  const lost = new TransportError('badResponse', { status: 502 })
  vi.mocked(verificationApi.saveCertificationResult).mockRejectedValueOnce(lost).mockRejectedValueOnce(lost)
  expect(await name()).toEqual({ success: false, message: '网络中断，恢复后将自动提交认证结果' })
  vi.mocked(verificationApi.getCertificationToken).mockRejectedValueOnce(lost)
  expect((await face()).success).toBe(false)
  void moments.networkBack.run()
  await vi.advanceTimersByTimeAsync(0)
  expect(saved).toEqual([])
  // The service may answer again without any news of the network.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(saved).toHaveLength(1)
  expect(toast.showToast).toHaveBeenCalledExactlyOnceWith('认证成功')
})

test('a check whose answer was lost is not saved after a later one', async () => {
  vi.useFakeTimers()
  answer({ shouldSave: true })
  const lost = new TransportError('badResponse', { status: 502 })
  vi.mocked(verificationApi.saveCertificationResult).mockRejectedValueOnce(lost)
  await name()
  expect((await name()).success).toBe(true)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(saved).toHaveLength(1)
})

test('the consent of one user is not that of the next', () => {
  verifyAgreementProvider().setAgreed()
  userScope.end()
  expect(verifyAgreementProvider().state.agreed).toBe(false)
})
