import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Session, userIdProvider } from '~/core/session'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { never } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { anna, ben } from '~/testing/sessions'
import { handleLoginResult, publishLoginState } from '../session/loginState'
import { routeAfterLogin } from '../session/postLoginRoute'
import { LoginLandingNotifier } from './LoginLandingNotifier'
import { loginApi } from './loginApi'
import { PhoneLoginNotifier } from './PhoneLoginNotifier'

const seen: string[] = []
let answer: boolean | undefined

vi.mock('~/ui/feedback/toast', async (original) => {
  const real = await original<typeof import('~/ui/feedback/toast')>()
  return {
    ...real,
    showToast(text: string, ms?: number) {
      seen.push(text)
      real.showToast(text, ms)
    },
  }
})
vi.mock('~/ui/dialogs/showConfirmDialog', () => ({
  async showConfirmDialog(content: string, { title }: { title: string }) {
    seen.push(`${title}: ${content}`)
    return answer
  },
}))
vi.mock('~/media/public', () => ({ openWebView: (url: string) => void seen.push(`opens ${url}`) }))
vi.mock('../session/postLoginRoute', () => ({ routeAfterLogin: vi.fn() }))
vi.mock('./loginApi', () => ({
  loginApi: { requestSmsCode: vi.fn(), loginByMobile: vi.fn(), revokeDestroy: vi.fn() },
}))

const api = vi.mocked(loginApi)

let phone: FakePlatform
let page: AbortController
let login: PhoneLoginNotifier

beforeEach(async () => {
  vi.useFakeTimers()
  phone = installFakePlatform({ channels: { sm_fraud: { getDeviceId: 'fingerprint' } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  publishLoginState(null, false)
  userScope.end()
  answer = undefined
  api.requestSmsCode.mockResolvedValue(null)
  api.loginByMobile.mockResolvedValue(anna)
  api.revokeDestroy.mockResolvedValue(null)
  page = new AbortController()
  login = new PhoneLoginNotifier(page.signal)
  login.setPhone('138 0000 0001')
  login.setCode('1234')
  seen.length = 0
})
afterEach(async () => {
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  vi.clearAllMocks()
})

describe('a refused login shows', () => {
  const pending = (data: object | null) => new ApiError(1114, 'x', data as never)
  test.each<[string, unknown, boolean | undefined, string[]]>([
    ["the service's reason", new ApiError(421, '设备异常，请联系客服'), undefined, ['设备异常，请联系客服']],
    ['no blame when offline', new TransportError('connectionError'), undefined, ['网络连接失败，请检查网络']],
    ['no blame for a broken answer', new TransportError('unknown'), undefined, ['登录失败，请稍后重试']],
    ['a time-out as such', new TransportError('receiveTimeout'), undefined, ['请求超时，请重试']],
    [
      'why an account is banned, and the way to appeal',
      new ApiError(1113, '违规', { customerUrl: 'https://help.test/' }),
      true,
      ['账号已被封禁: 违规', 'opens https://help.test/'],
    ],
    [
      'no way to an unsafe address',
      new ApiError(1113, '违规', { customerUrl: 'javascript:x' }),
      true,
      ['账号已被封禁: 违规'],
    ],
    ['a pending cancellation', pending({ tips: '7天', token: 't' }), false, ['温馨提示: 7天']],
    ['its withdrawal', pending(null), true, ['温馨提示: 该账号正在注销中', '撤回注销成功，请重新登录']],
    [
      'a refusal that came inside another error',
      new TransportError('unknown', { cause: pending(null) }),
      false,
      ['温馨提示: 该账号正在注销中'],
    ],
    ['an answer that is no session', null, undefined, ['登录失败，请检查验证码']],
  ])('%s', async (_, error, choice, expected) => {
    answer = choice
    if (error) api.loginByMobile.mockRejectedValue(error)
    else api.loginByMobile.mockResolvedValue(Session.make({ sessionId: 's' }))
    await login.loginByPhone()
    await vi.advanceTimersByTimeAsync(0)
    expect(seen).toEqual(expected)
    expect(login.state.loggingIn).toBe(false)
    expect(userIdProvider.state).toBeNull()
  })

  const lost = new TransportError('badResponse', { status: 502 })
  const invalid = new ApiError(400, '撤回凭证无效')
  test.each<[string, answers: (Error | null)[], text: string]>([
    ['was refused', [invalid], '撤回凭证无效'],
    ['never came through', [lost, lost], '撤回注销失败，请稍后重试'],
    ['came through the second time', [lost, null], '撤回注销成功，请重新登录'],
    ['was refused the second time', [lost, new ApiError(400, '撤回凭证无效')], '撤回凭证无效'],
  ])('whether a withdrawal has worked, also when it %s', async (_, answers, text) => {
    answer = true
    api.loginByMobile.mockRejectedValue(pending({ token: 't' }))
    for (const error of answers)
      api.revokeDestroy.mockImplementationOnce(() => (error ? Promise.reject(error) : Promise.resolve(null)))
    await login.loginByPhone()
    await vi.advanceTimersByTimeAsync(0)
    expect(api.revokeDestroy.mock.calls).toEqual(answers.map(() => [{ message: 't' }]))
    expect(seen.at(-1)).toBe(text)
  })
})

describe('where the code stands beside the number, the field', () => {
  const wrongCode = new ApiError(421, '验证码错误')
  test.each([
    ['is empty once the user has read that the code is wrong', wrongCode, '1234', ''],
    ['keeps a code that was typed meanwhile', wrongCode, '5678', '5678'],
    ['keeps a code that the service has not seen', new TransportError('connectionError'), '1234', '1234'],
  ])('%s', async (_, error, typed, left) => {
    api.loginByMobile.mockRejectedValue(error)
    const emptied = login.loginOrClearCode()
    await vi.advanceTimersByTimeAsync(1900)
    expect(login.state).toMatchObject({ code: '1234', loggingIn: false })
    login.setCode(typed)
    await vi.advanceTimersByTimeAsync(100)
    expect([await emptied, login.state.code]).toEqual([left === '', left])
  })
})

describe('login', () => {
  test('goes on to the next page, once, however often the button is pressed', async () => {
    void login.loginByPhone()
    void login.loginByPhone()
    await vi.advanceTimersByTimeAsync(499)
    expect(seen).toEqual(['登录成功！'])
    expect(routeAfterLogin).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(routeAfterLogin).toHaveBeenCalledOnce()
    expect(api.loginByMobile).toHaveBeenCalledOnce()
    expect(api.loginByMobile.mock.lastCall?.[0]).toEqual({
      mobile: '13800000001',
      code: '1234',
      shuMeiDeviceId: 'fingerprint',
    })
  })

  test.each([
    ['goes on to the registration', false, 1],
    ['stays there when they are registered', true, 0],
  ])('whoever goes back meanwhile %s', async (_, regComplete, times) => {
    api.loginByMobile.mockResolvedValue({ ...anna, regComplete })
    void login.loginByPhone()
    await vi.advanceTimersByTimeAsync(100)
    page.abort()
    await vi.advanceTimersByTimeAsync(500)
    expect(routeAfterLogin).toHaveBeenCalledTimes(times)
  })

  test('does not wait for the fingerprint longer than 2 s', async () => {
    phone.channels.answer('sm_fraud', 'getDeviceId', never)
    void login.loginByPhone()
    await vi.advanceTimersByTimeAsync(2000)
    expect(api.loginByMobile.mock.lastCall?.[0]).toMatchObject({ shuMeiDeviceId: '' })
  })

  test.each([
    ['its page has been left', () => page.abort(), null],
    ['another user has logged in', () => handleLoginResult(ben), 2],
  ])('that answers after %s changes nothing', async (_, change, user) => {
    api.loginByMobile.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 100, anna)))
    void login.loginByPhone()
    await vi.advanceTimersByTimeAsync(50)
    await change()
    await vi.advanceTimersByTimeAsync(1000)
    expect(userIdProvider.state).toBe(user)
    expect(KeyValueStore.current.readInt('user_id')).toBe(user)
    expect(seen).toEqual([])
    expect(routeAfterLogin).not.toHaveBeenCalled()
  })
})

describe('the SMS code', () => {
  test('can be asked for again after a minute, or at once after a step back', async () => {
    await login.sendSmsCode()
    expect(login.state).toMatchObject({ step: 'code', code: '', countdown: 60 })
    await vi.advanceTimersByTimeAsync(59_000)
    expect(login.state.countdown).toBe(1)
    await vi.advanceTimersByTimeAsync(5000)
    expect(login.state.countdown).toBe(0)
    await login.sendSmsCode()
    expect(login.backToPhone()).toBe(true)
    await vi.advanceTimersByTimeAsync(2000)
    expect(login.state).toMatchObject({ step: 'phone', countdown: 0 })
    expect(login.backToPhone()).toBe(false)
  })

  test('can be asked for again a minute later by the clock, also when the phone held the timers meanwhile', async () => {
    await login.sendSmsCode()
    vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 90_000)
    await vi.advanceTimersByTimeAsync(1000)
    expect(login.state.countdown).toBe(0)
  })

  test('is asked for once, however often the button is pressed', async () => {
    await Promise.all([login.sendSmsCode(), login.sendSmsCode()])
    expect(api.requestSmsCode).toHaveBeenCalledOnce()
    expect(seen).toEqual(['验证码已发送'])
  })

  test('can be entered after the app was closed to read it, but not after a step back or a login', async () => {
    const reopen = () => {
      const next = new PhoneLoginNotifier(page.signal)
      next.resume()
      return next
    }
    await login.sendSmsCode()
    await vi.advanceTimersByTimeAsync(20_000)
    expect(reopen().state).toMatchObject({ phone: '13800000001', step: 'code', countdown: 40 })
    await vi.advanceTimersByTimeAsync(280_000)
    expect(reopen().state.step).toBe('phone')
    await login.sendSmsCode()
    login.backToPhone()
    expect(reopen().state.step).toBe('phone')
    await login.sendSmsCode()
    login.setCode('1234')
    void login.loginByPhone()
    await vi.advanceTimersByTimeAsync(100)
    expect(reopen().state.step).toBe('phone')
  })

  test('that cannot be sent keeps the number, which the next visit finds again', async () => {
    api.requestSmsCode.mockRejectedValue(new ApiError(400, '操作太频繁'))
    await login.sendSmsCode()
    expect(seen).toEqual(['发送失败: 操作太频繁'])
    expect(login.state.step).toBe('phone')
    expect(new PhoneLoginNotifier(page.signal).state.phone).toBe('13800000001')
  })

  test('for a number that was changed meanwhile does not open the next step', async () => {
    const sending = login.sendSmsCode()
    login.setPhone('13900000002')
    await sending
    expect(login.state.step).toBe('phone')
  })

  test('belongs to its number: for another one it is asked for anew, at once', async () => {
    await login.sendSmsCode()
    login.setCode('12')
    login.setPhone('13900000002')
    expect(login.state).toMatchObject({ step: 'phone', code: '', countdown: 0 })
  })

  test('is taken from the clipboard once the user has seen why', async () => {
    phone.clipboard.text = ' 5678 '
    const read = vi.spyOn(phone.clipboard, 'read')
    login.setPhone('')
    await login.sendSmsCode()
    const pasting = login.pasteSmsCodeFromClipboard()
    await vi.advanceTimersByTimeAsync(1000)
    expect(read).not.toHaveBeenCalled()
    expect(KeyValueStore.current.readBool('ShowClipboardPermission')).toBeNull()
    await vi.advanceTimersByTimeAsync(1500)
    await pasting
    expect(login.state.code).toBe('5678')
    await login.pasteSmsCodeFromClipboard()
    expect(seen.filter((text) => text.startsWith('剪切板权限使用说明'))).toHaveLength(1)
  })
})

test.each([
  ['which is told late', () => sleep(4000).then(() => ({ anonymousPhone: '138****0001' })), '138****0001'],
  ['which is never told', never, ''],
])('HarmonyOS offers no way to log in before the account is known, %s', async (_, answer, number) => {
  await import('./ways/huaweiAccount')
  phone = installFakePlatform({
    name: 'ohos',
    channels: { native_huawei_quick_login: { getQuickLoginAnonymousPhone: answer } },
  })
  const landing = new LoginLandingNotifier(page.signal)
  void landing.prepare()
  await vi.advanceTimersByTimeAsync(3900)
  expect(landing.state.isReady).toBe(false)
  await vi.advanceTimersByTimeAsync(1100)
  expect(landing.state).toMatchObject({ isReady: true, huaweiPhone: number })
})
