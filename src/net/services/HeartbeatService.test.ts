// Loaded before the clocks stop: the service fetches it late.
import '~/core/alertSwitches'

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { ApiError } from '../ApiError'
import { HeartbeatService } from './HeartbeatService'

const SECOND = 1000
const MINUTE = 60 * SECOND

let phone: FakePlatform
let service: HeartbeatService
const api = { online: vi.fn(), alive: vi.fn() }

beforeEach(async () => {
  vi.useFakeTimers()
  KeyValueStore.reset()
  phone = installFakePlatform({
    boxes: {
      user_data: { reg_complete: 'True' },
      settings: { msg_outside_notify_enabled: true, msg_inside_notify_enabled: false },
    },
  })
  await KeyValueStore.instance()
  let id = 0
  api.online.mockReset().mockImplementation(async () => ({ onlineId: `online${++id}` }))
  api.alive.mockReset().mockResolvedValue({})
  service = new HeartbeatService(api as never)
  service.init()
})
afterEach(() => {
  service.stop()
  setAppForeground(true)
  vi.useRealTimers()
})

const offline = () => api.online.mockRejectedValue(new Error('offline'))

test('reports once, then beats each minute, also after a beat that failed', async () => {
  phone.permissions.table.notification = 'denied'
  await service.start()
  expect(api.online).toHaveBeenCalledExactlyOnceWith({
    pushEnable: 'False',
    outerMessage: 'True',
    innerMessage: 'False',
  })
  api.alive.mockRejectedValueOnce(new Error('offline'))
  await vi.advanceTimersByTimeAsync(MINUTE)
  setAppForeground(false)
  await vi.advanceTimersByTimeAsync(MINUTE)
  expect(api.alive.mock.calls).toEqual([
    [{ onlineId: 'online1', backGround: 'False' }],
    [{ onlineId: 'online1', backGround: 'True' }],
  ])
  await service.start()
  expect(api.online).toHaveBeenCalledOnce()
})

test('a user who is back from allowing notifications is reported anew', async () => {
  phone.permissions.table.notification = 'denied'
  await service.start()
  phone.permissions.table.notification = 'granted'
  for (let times = 0; times < 2; times++) await service.start()
  expect(api.online.mock.calls.map(([{ pushEnable }]) => pushEnable)).toEqual(['False', 'True'])
  phone.permissions.table.notification = 'denied'
  const late = service.start()
  userScope.end()
  await late
  expect(api.online).toHaveBeenCalledTimes(2)
})

test('says when the service takes a report or a beat', async () => {
  const taken = vi.fn()
  const stop = moments.heartbeat.add(taken)
  api.online.mockRejectedValueOnce(new Error('offline'))
  api.alive.mockRejectedValueOnce(new Error('offline'))
  void service.start()
  const times: number[] = []
  for (const ms of [0, 5 * SECOND, MINUTE, MINUTE]) {
    await vi.advanceTimersByTimeAsync(ms)
    times.push(taken.mock.calls.length)
  }
  expect(times).toEqual([0, 1, 1, 2])
  stop()
})

test('goes on with the id of another window that has reported since, and is closed by now', async () => {
  await service.start()
  expect(KeyValueStore.current.readString('online_id'), 'for the others').toBe('online1')
  phone.boxes.writeElsewhere('user_data', 'online_id', 'online2')
  await vi.advanceTimersByTimeAsync(MINUTE)
  expect(api.alive).toHaveBeenCalledExactlyOnceWith({ onlineId: 'online2', backGround: 'False' })
})

test('reports anew when the service has ended the online mark, as after a long tunnel', async () => {
  await service.start()
  api.alive.mockRejectedValueOnce(new ApiError(400, '在线状态已失效'))
  await vi.advanceTimersByTimeAsync(2 * MINUTE)
  expect(api.online).toHaveBeenCalledTimes(2)
  expect(api.alive).toHaveBeenLastCalledWith({ onlineId: 'online2', backGround: 'False' })

  api.alive.mockImplementation(async () => {
    userScope.end()
    throw new ApiError(500, '登录已过期，请重新登录')
  })
  await vi.advanceTimersByTimeAsync(2 * MINUTE)
  expect(api.online, 'once the login has ended').toHaveBeenCalledTimes(2)
})

test('nobody goes online before the profile is complete', async () => {
  await KeyValueStore.current.write('reg_complete', 'False')
  await service.start(true)
  expect(api.online).not.toHaveBeenCalled()
})

test('tries four times, 5 s apart, and all four again a minute later or at the next start', async () => {
  offline()
  await Promise.all([service.start(), vi.advanceTimersByTimeAsync(15 * SECOND)])
  expect(api.online).toHaveBeenCalledTimes(4)
  await vi.advanceTimersByTimeAsync(59 * SECOND)
  expect(api.online).toHaveBeenCalledTimes(4)
  await vi.advanceTimersByTimeAsync(16 * SECOND)
  expect(api.online).toHaveBeenCalledTimes(8)
  void service.start()
  expect(api.alive).not.toHaveBeenCalled()
  api.online.mockResolvedValue({ onlineId: 'back' })
  await vi.advanceTimersByTimeAsync(5 * SECOND)
  await vi.advanceTimersByTimeAsync(MINUTE)
  expect(api.alive).toHaveBeenCalledExactlyOnceWith({ onlineId: 'back', backGround: 'False' })
})

test('a second start joins the tries under way', async () => {
  offline()
  void service.start()
  await vi.advanceTimersByTimeAsync(SECOND)
  void service.start()
  await vi.advanceTimersByTimeAsync(20 * SECOND)
  expect(api.online).toHaveBeenCalledTimes(4)
})

test.each([
  ['stop', () => service.stop()],
  ['the end of the login', () => userScope.end()],
])('%s ends the tries, and a late answer starts no heartbeat', async (_, end) => {
  offline()
  const retrying = service.start()
  await vi.advanceTimersByTimeAsync(SECOND)
  end()
  await retrying
  await vi.advanceTimersByTimeAsync(MINUTE)
  expect(api.online).toHaveBeenCalledOnce()

  api.online.mockImplementation(
    () => new Promise((answer) => setTimeout(answer, SECOND, { onlineId: 'late' })),
  )
  const waiting = service.start()
  await vi.advanceTimersByTimeAsync(0)
  end()
  await vi.advanceTimersByTimeAsync(3 * MINUTE)
  await waiting
  expect(api.alive).not.toHaveBeenCalled()
})

test('goes offline after five minutes in the background, unless the user comes back before', async () => {
  await service.start()
  service.stopLater()
  await vi.advanceTimersByTimeAsync(4 * MINUTE)
  await service.start()
  await vi.advanceTimersByTimeAsync(4 * MINUTE)
  expect([api.online.mock.calls.length, api.alive.mock.calls.length]).toEqual([1, 8])

  setAppForeground(false)
  service.stopLater()
  await vi.advanceTimersByTimeAsync(4 * MINUTE)
  // The phone has found another network.
  await service.start()
  await vi.advanceTimersByTimeAsync(5 * MINUTE)
  await service.start()
  expect(api.alive.mock.calls.length).toBeLessThanOrEqual(13)
  expect(api.online).toHaveBeenCalledOnce()
  setAppForeground(true)
  await service.start()
  expect(api.online).toHaveBeenCalledTimes(2)

  // Timers stand still while the phone sleeps.
  service.stopLater()
  vi.setSystemTime(Date.now() + 6 * MINUTE)
  service.stopLater()
  await service.start()
  expect(api.online).toHaveBeenCalledTimes(3)
  await service.start()
  expect(api.online).toHaveBeenCalledTimes(3)
})
