import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { DeviceRiskService } from '~/core/sdk/DeviceRiskService'
import { type Answer, never, refused } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { LateInitSdkManager } from './LateInitSdkManager'

let phone: FakePlatform
const api = { start: vi.fn(), active: vi.fn(), conversionStart: vi.fn() }

/** Starts the app on a device that still holds `values`. */
async function start(values: Record<string, string | boolean>, fingerprint: Answer) {
  KeyValueStore.reset()
  phone = installFakePlatform({
    boxes: { user_data: values },
    channels: {
      native_bridge: { 'late_init.initSdk': refused('broken'), 'late_init.initByteAd': true },
      native_header: { getOaid: 'oaid', getAndroidId: 'aid' },
      sm_fraud: { create: fingerprint },
    },
  })
  await KeyValueStore.instance()
  const manager = new LateInitSdkManager(api as never, new DeviceRiskService())
  void manager.start()
  await vi.advanceTimersByTimeAsync(0)
}
const stored = (key: string) => phone.boxes.disk.get('user_data')?.get(key)
const reports = () => Object.values(api).map((report) => report.mock.calls.length)

beforeEach(() => {
  vi.useFakeTimers()
  for (const report of Object.values(api)) report.mockReset().mockResolvedValue(null)
})
afterEach(() => void vi.useRealTimers())

test('a fingerprint goes before all reports, and gives the device its id', async () => {
  await start({}, true)
  await phone.channels.callApp('sm_fraud', 'onSuccess', { serverId: 'abc' })
  await vi.advanceTimersByTimeAsync(299)
  expect(reports()).toEqual([0, 0, 0])
  await vi.advanceTimersByTimeAsync(1201)
  await vi.dynamicImportSettled()
  expect(reports()).toEqual([1, 1, 1])
  expect(stored('uuid')).toBe('900150983cd24fb0d6963f7d28e17f72')
  expect(phone.channels.calls).toContainEqual(
    expect.objectContaining({ method: 'late_init.initByteAd', args: { smDeviceId: 'abc' } }),
  )
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reports()).toEqual([1, 1, 1])
})

test.each([
  ['an error', true, () => phone.channels.callApp('sm_fraud', 'onError', { errorCode: 3 }), 0],
  ['a service that cannot be made', refused('missing'), () => {}, 0],
  ['silence', never, () => {}, 8000],
])('after %s the reports go on', async (_, create, answer, delay) => {
  await start({}, create)
  await answer()
  if (delay > 0) {
    await vi.advanceTimersByTimeAsync(delay - 1)
    expect(reports()).toEqual([0, 0, 0])
  }
  await vi.advanceTimersByTimeAsync(1201)
  expect(reports()).toEqual([1, 1, 1])
  expect(stored('uuid')).toMatch(/^[0-9a-f-]{36}$/)
})

test('what has been reported is not reported again, what has failed is tried at the next start', async () => {
  api.start.mockRejectedValue(new Error('offline'))
  await start({ uuid: 'known' }, refused('missing'))
  await vi.advanceTimersByTimeAsync(2000)
  expect([stored('has_app_start'), stored('oaid_report'), stored('uuid')]).toEqual([undefined, true, 'known'])

  await start({ uuid: 'known', oaid_report: true }, refused('missing'))
  await vi.advanceTimersByTimeAsync(2000)
  expect(reports()).toEqual([2, 1, 2])
})
