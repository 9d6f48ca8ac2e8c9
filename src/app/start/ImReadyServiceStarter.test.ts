import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { imStatus, onConnectionStatusChanged } from '~/core/imStatus'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { ImReadyServiceStarter } from './ImReadyServiceStarter'

const reconnect = vi.fn()
const connected = vi.fn()
moments.messagingConnected.add(connected)
let starter: ImReadyServiceStarter

beforeEach(async () => {
  vi.useFakeTimers()
  KeyValueStore.reset()
  installFakePlatform({ boxes: { user_data: { im_token: 'token' } } })
  await KeyValueStore.instance()
  imStatus.set(null)
  connected.mockReset()
  reconnect.mockReset().mockResolvedValue(undefined)
  starter = new ImReadyServiceStarter(reconnect)
  starter.watchImConnection()
})
afterEach(() => {
  starter.onLoginStateChanged(false)
  vi.useRealTimers()
})

test('tells of each connection while somebody is logged in', () => {
  onConnectionStatusChanged('connected')
  expect(connected).not.toHaveBeenCalled()
  starter.onLoginStateChanged(true)
  expect(connected).toHaveBeenCalledTimes(1)
  onConnectionStatusChanged('connecting')
  onConnectionStatusChanged('connected')
  expect(connected).toHaveBeenCalledTimes(2)
  starter.onLoginStateChanged(false)
  onConnectionStatusChanged('connecting')
  onConnectionStatusChanged('connected')
  expect(connected).toHaveBeenCalledTimes(2)
  starter.onLoginStateChanged(true)
  expect(connected).toHaveBeenCalledTimes(3)
})

test('connects anew ten times, 3 s apart, then gives up until the connection stands by itself', async () => {
  reconnect.mockRejectedValue(new Error('offline'))
  starter.onLoginStateChanged(true)
  await vi.advanceTimersByTimeAsync(29_000)
  expect(reconnect).toHaveBeenCalledTimes(9)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reconnect).toHaveBeenCalledTimes(10)
  expect(reconnect).toHaveBeenCalledWith('token')
  onConnectionStatusChanged('connected')
  expect(connected).toHaveBeenCalledOnce()
})

test('leaves a connection in the making alone, and stops asking after a logout', async () => {
  onConnectionStatusChanged('connecting')
  starter.onLoginStateChanged(true)
  await vi.advanceTimersByTimeAsync(6000)
  starter.onLoginStateChanged(false)
  onConnectionStatusChanged('unconnected')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reconnect).not.toHaveBeenCalled()
})
