import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { push } from '~/navigation/navigation'
import { TransportError } from '~/net/TransportError'
import { after, never } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { loginApi } from '../loginApi'
import { oneClickLoginService } from '../oneClick/OneClickLoginService'
import { logInByPhone } from './logInByPhone'

vi.mock('~/navigation/navigation', () => ({ push: vi.fn(), go: vi.fn() }))
vi.mock('~/ui/feedback/toast', () => ({ showToast: () => {} }))
vi.mock('../../reportEvent', () => ({ reportEvent: async () => {} }))
vi.mock('../loginApi', () => ({ loginApi: { loginByCarrierToken: vi.fn() } }))

const CARRIER = 'carrier_login'
const token = { code: 6000, message: 'token' }
let phone: FakePlatform
let page: AbortController

beforeEach(async () => {
  vi.useFakeTimers()
  page = new AbortController()
  phone = installFakePlatform({
    channels: {
      [CARRIER]: {
        setUp: null,
        isInitSuccess: { result: true },
        checkVerifyEnable: { result: true },
        preLogin: { code: 7000 },
        openAuthPage: token,
        dismiss: null,
      },
    },
  })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  oneClickLoginService.resetPrefetch()
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

const called = (method: string) => phone.channels.called(CARRIER).filter((one) => one === method).length
const numberPages = () => vi.mocked(push).mock.calls.length

test.each<[string, () => unknown]>([
  ['the carrier does not know the number', () => phone.channels.answer(CARRIER, 'preLogin', { code: 7001 })],
  [
    'this network has no carrier',
    () => phone.channels.answer(CARRIER, 'checkVerifyEnable', { result: false }),
  ],
  ['the carrier says nothing', () => phone.channels.answer(CARRIER, 'preLogin', never)],
  ['the app is being audited', () => KeyValueStore.current.write('is_audit_mode', true)],
])('the user types their number when %s', async (_, change) => {
  await change()
  void logInByPhone(page.signal)
  await vi.advanceTimersByTimeAsync(3000)
  expect([called('openAuthPage'), numberPages()]).toEqual([0, 1])
})

test('the number is asked for once, and again after a login that has failed', async () => {
  vi.mocked(loginApi.loginByCarrierToken).mockRejectedValue(new TransportError('connectionError'))
  const prepared = oneClickLoginService.prefetchNumber()
  phone.channels.answer(CARRIER, 'openAuthPage', { code: 6002 })
  await Promise.all([prepared, logInByPhone(page.signal)])
  await logInByPhone(page.signal)
  expect([called('preLogin'), called('openAuthPage'), numberPages()]).toEqual([1, 2, 0])
  phone.channels.answer(CARRIER, 'openAuthPage', token)
  await logInByPhone(page.signal)
  expect([called('preLogin'), numberPages()]).toEqual([1, 1])
  await logInByPhone(page.signal)
  expect(called('preLogin')).toBe(2)
})

test("another number closes the carrier's page, whose late answer opens nothing more", async () => {
  phone.channels.answer(CARRIER, 'openAuthPage', after(100, { code: 6001 }))
  void logInByPhone(page.signal)
  await vi.advanceTimersByTimeAsync(50)
  phone.channels.emit(`${CARRIER}_events`, { action: 'otherNumber' })
  await vi.advanceTimersByTimeAsync(1000)
  expect([called('dismiss'), numberPages()]).toEqual([1, 1])
})

test("the carrier's page closes with the page that has opened it, and nobody is logged in", async () => {
  phone.channels.answer(CARRIER, 'openAuthPage', after(100, token))
  void logInByPhone(page.signal)
  await vi.advanceTimersByTimeAsync(50)
  page.abort()
  await vi.advanceTimersByTimeAsync(0)
  expect(called('dismiss')).toBe(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect([called('dismiss'), numberPages()]).toEqual([1, 0])
  expect(loginApi.loginByCarrierToken).not.toHaveBeenCalled()
})
