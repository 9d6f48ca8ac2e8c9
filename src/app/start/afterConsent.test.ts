import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { resumable } from '~/core/resumable'
import { after, never } from '~/platform/fake/FakeChannels'
import type { FakePlatform } from '~/platform/fake/FakePlatform'

let phone: FakePlatform
let app: Awaited<ReturnType<typeof startOfTheApp>>

/** Starts a new run of the app: its modules begin anew, the phone keeps what it holds. */
async function startOfTheApp(name: 'android' | 'ohos' = 'android') {
  vi.resetModules()
  const { installFakePlatform } = await import('~/platform/fake/FakePlatform')
  phone = installFakePlatform({
    name,
    channels: { crash_report: { init: true }, native_bridge: { 'splash.hide': true } },
  })
  const { KeyValueStore } = await import('~/core/KeyValueStore')
  await KeyValueStore.instance()
  const { startAfterConsent } = await import('./afterConsent')
  const { serviceHub } = await import('~/net/ServiceHub')
  vi.spyOn(serviceHub, 'ensureInitPhase1').mockResolvedValue()
  const afterConsent = vi.spyOn(serviceHub, 'ensureAfterConsent').mockResolvedValue()
  const session = await import('~/core/session')
  return { startAfterConsent, afterConsent, ...session }
}

beforeEach(async () => {
  vi.useFakeTimers()
  app = await startOfTheApp()
})
afterEach(() => void vi.useRealTimers())

const called = (method: string) => phone.channels.calls.filter((call) => call.method === method).length

test('a start that failed runs again at the next consent, and repeats nothing that stands', async () => {
  app.afterConsent.mockRejectedValueOnce(new Error('offline'))
  await expect(app.startAfterConsent()).rejects.toThrow('offline')
  expect(app.startupFinishedProvider.state).toBe(false)

  const again = app.startAfterConsent()
  await vi.advanceTimersByTimeAsync(10)
  expect(app.startupFinishedProvider.state).toBe(true)
  app.sessionLoadedProvider.set(true)
  await again
  expect([called('init'), called('late_init.initPush'), called('privacyAgreed')]).toEqual([1, 1, 1])
  expect(phone.boxes.disk.get('user_data')?.get('has_agreed_privacy')).toBe(true)
})

test.each([
  ['is waited for once, not call by call', after(2500, 'a'), 2500],
  ['takes a call up and never answers it holds the start up for ten seconds', never, 10_000],
])('a phone that %s', async (_, answer, ms) => {
  const { channels } = phone
  for (const method of ['late_init.initPush', 'channel.getChannelCode'])
    channels.answer('native_bridge', method, answer)
  for (const method of ['getBrand', 'getModel']) channels.answer('native_header', method, answer)
  for (const [channel, method] of [
    ['crash_report', 'init'],
    ['native_location', 'privacyAgreed'],
    ['app_channel', 'getChannel'],
  ] as const)
    channels.answer(channel, method, answer)
  void app.startAfterConsent()
  await vi.advanceTimersByTimeAsync(ms - 100)
  expect(app.startupFinishedProvider.state).toBe(false)
  await vi.advanceTimersByTimeAsync(200)
  expect(app.startupFinishedProvider.state).toBe(true)
})

test('a phone that says its first word late has as much time for its answers as any other', async () => {
  phone.channels.ready = after(9000, null)()
  phone.channels.answer('native_location', 'privacyAgreed', after(2500, null))
  void app.startAfterConsent()
  await vi.advanceTimersByTimeAsync(11_400)
  expect(app.startupFinishedProvider.state).toBe(false)
  await vi.advanceTimersByTimeAsync(200)
  expect(app.startupFinishedProvider.state).toBe(true)
})

test('a session that never loads holds the start up for 5 s', async () => {
  const done = vi.fn()
  void app.startAfterConsent().then(done)
  await vi.advanceTimersByTimeAsync(4990)
  expect(done).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(20)
  expect(done).toHaveBeenCalled()
})

test.each([
  ['android', 0],
  ['ohos', 1],
] as const)('on %s the phone is asked %i times to take its launch picture away', async (name, times) => {
  app = await startOfTheApp(name)
  void app.startAfterConsent()
  await vi.advanceTimersByTimeAsync(1000)
  expect(called('splash.hide')).toBe(times)
})

test('steps run in order, once, for all callers, and go on from the one that failed', async () => {
  const ran: number[] = []
  let failing = 1
  const run = resumable(
    [0, 1, 2].map((step) => async () => {
      ran.push(step)
      if (step === failing) throw new Error(`step ${step}`)
    }),
  )
  await expect(Promise.all([run(), run()])).rejects.toThrow('step 1')
  failing = 2
  await expect(run()).rejects.toThrow('step 2')
  failing = -1
  await Promise.all([run(), run()])
  await run()
  expect(ran).toEqual([0, 1, 1, 2, 2])
})
