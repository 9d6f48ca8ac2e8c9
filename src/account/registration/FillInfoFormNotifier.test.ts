import { beforeEach, describe, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { currentSessionProvider, isLoggedInProvider, userTokenProvider } from '~/core/session'
import { ApiError } from '~/net/ApiError'
import type { ApiRequest } from '~/net/http'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { ben, anna as complete } from '~/testing/sessions'
import { soon } from '~/testing/soon'
import { showToast } from '~/ui/feedback/toast'
import { handleLoginResult } from '../session/loginState'
import { type Login, setLoginStarts } from '../session/loginWork'
import { logoutLocally } from '../session/logout'
import { getUserInfo } from '../session/storedSession'
import { FillInfoFormNotifier } from './FillInfoFormNotifier'
import { keepRegistration } from './keepRegistration'

const { api, upload } = vi.hoisted(() => ({
  api: vi.fn<(request: ApiRequest) => Promise<unknown>>(),
  upload: vi.fn<() => Promise<string>>(),
}))
vi.mock('~/net/sendApiRequest', () => ({ sendApiRequest: api }))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
vi.mock('~/media/upload/ObjectStorageUploader', () => ({
  ObjectStorageUploader: class {
    uploadFile = upload
  },
}))

const anna = { ...complete, nickname: '用户1', regComplete: false }
const started: Login[] = []
setLoginStarts(async () => ({ messaging: (login) => started.push(login) }))

let page: AbortController
let form: FillInfoFormNotifier

/** Holds the service's next answer back; gives a function that sends it. */
function held() {
  let answer = (_: unknown) => {}
  api.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  return (data: unknown) => answer(data)
}
const sent = () => api.mock.calls.map(([request]) => request.body)
const settled = () => new Promise((done) => setTimeout(done))

beforeEach(async () => {
  installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  api.mockReset().mockResolvedValue(null)
  upload.mockReset()
  vi.mocked(showToast).mockReset()
  started.length = 0
  await handleLoginResult(anna)
  page = new AbortController()
  form = new FillInfoFormNotifier(null, page.signal)
})

describe('submitting', () => {
  test('sends what is filled in and completes the session with the answer', async () => {
    form.setNickname(' 小满 ')
    form.setInviteCode('  ')
    form.setBirthday(new Date(2001, 2, 5))
    api.mockResolvedValue({ imToken: 'im-new', nickname: '小满', headPic: '', sex: 'Male', userId: null })
    await form.submitProfile()
    expect(sent()).toEqual([{ sexType: 'MALE', nickname: '小满', birthday: '2001-03-05' }])
    const complete = { ...anna, imToken: 'im-new', nickname: '小满', sex: 'Male', regComplete: true }
    expect(currentSessionProvider.state).toEqual(complete)
    expect(getUserInfo()).toEqual(complete)
    expect(isLoggedInProvider.state).toBe(true)
    await soon(() => expect(started).toMatchObject([{ session: complete }]))
    page.abort()
    expect(started[0]?.signal.aborted).toBe(false)
  })

  test('keeps name and sex from the form where the service sends none back', async () => {
    form.selectSex(false)
    form.setNickname('小满')
    await form.submitProfile()
    expect(currentSessionProvider.state).toEqual({
      ...anna,
      nickname: '小满',
      sex: 'Female',
      regComplete: true,
    })
  })

  test('goes on with what the service has stored when its answer was lost', async () => {
    const userBasic = { nickname: '小满', headPic: 'user/head/1/a.jpg', sex: 'Male' }
    api.mockRejectedValueOnce(new TransportError('connectionError')).mockResolvedValueOnce({ userBasic })
    form.setNickname('小满')
    await form.submitProfile()
    expect(currentSessionProvider.state).toEqual({ ...anna, ...userBasic, regComplete: true })
    expect([isLoggedInProvider.state, vi.mocked(showToast).mock.calls]).toEqual([true, []])
  })

  test('twice sends once', async () => {
    const answer = held()
    const both = Promise.all([form.submitProfile(), form.submitProfile()])
    answer({})
    await both
    expect(api).toHaveBeenCalledOnce()
    expect(isLoggedInProvider.state).toBe(true)
  })

  test.each([
    [
      'a lost connection',
      () => Promise.reject(new TransportError('connectionError')),
      '网络连接失败，请检查网络设置',
    ],
    ['a wrong answer', async () => ({ userId: 'one' }), '操作失败，请稍后重试'],
    [
      'a refusal, though the account has had a name since its login',
      async ({ path }: ApiRequest) => {
        if (path.endsWith('myInfo')) return { userBasic: { nickname: '小满' } }
        throw new ApiError(400, '昵称包含违规内容')
      },
      '昵称包含违规内容',
    ],
  ])('tells of %s and keeps the form', async (_, answer, reason) => {
    form.setNickname('小满')
    api.mockImplementation(answer)
    await form.submitProfile()
    expect(showToast).toHaveBeenCalledWith(`提交失败: ${reason}`, expect.anything())
    expect(form.state).toMatchObject({ nickname: '小满', busy: false })
    expect([isLoggedInProvider.state, currentSessionProvider.state]).toEqual([false, anna])
  })
})

describe('an answer that comes late', () => {
  test.each<[string, () => unknown]>([
    ['the user gave up', () => form.close()],
    ['the page was closed', () => page.abort()],
    ['the session was ended', () => handleLoginResult({ ...anna, sessionId: 's-anna-2' })],
  ])('logs nobody in once %s', async (_, end) => {
    const answer = held()
    const submit = form.submitProfile()
    await end()
    answer({ imToken: 'im-late' })
    await submit
    await settled()
    expect(isLoggedInProvider.state).toBe(false)
    expect(currentSessionProvider.state?.imToken).toBe('im-anna')
    expect([started, vi.mocked(showToast).mock.calls]).toEqual([[], []])
  })

  test('does not touch the user who has logged in since', async () => {
    const answer = held()
    const submit = form.submitProfile()
    isLoggedInProvider.set(true)
    await logoutLocally()
    await handleLoginResult(ben)
    answer({ imToken: 'im-late', userId: 1 })
    await submit
    await settled()
    expect(currentSessionProvider.state).toEqual(ben)
    expect(userTokenProvider.state).toBe('s-ben')
    expect(getUserInfo()).toEqual(ben)
    expect(started).toHaveLength(1)
  })
})

test('a portrait that could not be uploaded is tried again with the profile; no other takes its place', async () => {
  upload.mockResolvedValueOnce('user/head/1/first.jpg').mockRejectedValueOnce(new Error('图片上传失败'))
  await form.uploadHead('local://1/first.jpg')
  await form.uploadHead('local://2/second.jpg')
  expect(showToast).toHaveBeenCalledExactlyOnceWith('图片上传失败', expect.anything())
  expect(form.state).toMatchObject({ headKey: null, localHeadPath: 'local://2/second.jpg', busy: false })
  upload.mockResolvedValueOnce('user/head/1/second.jpg')
  await form.submitProfile()
  expect(sent()).toMatchObject([{ headPic: 'user/head/1/second.jpg' }])
})

describe('the nickname', () => {
  const suggest = async (nickname: string) => {
    api.mockResolvedValueOnce({ nickname })
    await form.requestRandomNickname()
  }

  test('follows the sex until the user writes one', async () => {
    await suggest('海风')
    api.mockResolvedValueOnce({ nickname: '栀子' })
    form.selectSex(false)
    await soon(() => expect(form.state.nickname).toBe('栀子'))
    form.selectSex(true)
    expect(form.state.nickname).toBe('海风')
    form.setNickname('我自己')
    await suggest('船长')
    expect(form.state.nickname).toBe('我自己')
    form.selectSex(false)
    expect(form.state.nickname).toBe('栀子')
    form.selectSex(true)
    expect(form.state.nickname).toBe('我自己')
    form.setNickname('')
    await suggest('山月')
    expect(form.state.nickname).toBe('山月')
  })

  test('of the other sex comes too late', async () => {
    const answer = held()
    const request = form.requestRandomNickname()
    api.mockResolvedValueOnce({ nickname: '栀子' })
    form.selectSex(false)
    await soon(() => expect(form.state.nickname).toBe('栀子'))
    answer({ nickname: '海风' })
    await request
    expect(form.state.nickname).toBe('栀子')
    form.selectSex(true)
    expect(form.state.nickname).toBe('海风')
  })

  test('comes from the app when the service gives none', async () => {
    api.mockRejectedValue(new TransportError('connectionError'))
    form.selectSex(false)
    await soon(() => expect(form.state.nickname).toMatch(/^(甜美女孩|温柔小姐|可爱萌妹|元气少女)\d{1,4}$/))
  })
})

test('what was filled in when the phone has ended the app stands in the form after the next login', async () => {
  const phone = installFakePlatform()
  keepRegistration(form, page.signal)
  form.selectSex(false)
  form.setNickname('小满')
  form.setInviteCode('k7')
  form.setBirthday(new Date(2001, 2, 7))
  upload.mockResolvedValue('user/head/1/a.jpg')
  await form.uploadHead('local://1/a.jpg')
  phone.lifecycle.emit('hidden')
  const next = new FillInfoFormNotifier(null, page.signal)
  keepRegistration(next, page.signal)
  await next.requestRandomNickname()
  expect(next.state).toMatchObject({
    isMale: false,
    nickname: '小满',
    inviteCode: 'k7',
    birthday: new Date(2001, 2, 7),
    headKey: 'user/head/1/a.jpg',
  })
})

test('a nickname that was only suggested then gives way to another one', async () => {
  const phone = installFakePlatform()
  keepRegistration(form, page.signal)
  api.mockResolvedValueOnce({ nickname: '栀子' })
  await form.requestRandomNickname()
  phone.lifecycle.emit('hidden')
  const next = new FillInfoFormNotifier(null, page.signal)
  keepRegistration(next, page.signal)
  api.mockResolvedValueOnce({ nickname: '小满' })
  await next.requestRandomNickname()
  expect(next.state.nickname).toBe('小满')
})
