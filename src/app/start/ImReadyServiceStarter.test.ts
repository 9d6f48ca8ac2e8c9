import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connection, onConnectionStatusChanged } from '~/core/connection'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { ImReadyServiceStarter } from './ImReadyServiceStarter'

const services = { run: vi.fn(), reconnect: vi.fn() }
let starter: ImReadyServiceStarter

beforeEach(async () => {
  vi.useFakeTimers()
  KeyValueStore.reset()
  installFakePlatform({ boxes: { user_data: { im_token: 'token' } } })
  await KeyValueStore.instance()
  connection.imStatus.set(null)
  services.run.mockReset()
  services.reconnect.mockReset().mockResolvedValue(undefined)
  starter = new ImReadyServiceStarter(services)
  starter.watchImConnection()
})
afterEach(() => {
  starter.onLoginStateChanged(false)
  vi.useRealTimers()
})

const steps = () => services.run.mock.calls.flat()

test('starts with login and connection, refreshes at a reconnect, stops at logout', () => {
  onConnectionStatusChanged('connected')
  expect(steps()).toEqual([])
  starter.onLoginStateChanged(true)
  expect(steps()).toEqual(['start', 'connected'])
  onConnectionStatusChanged('connecting')
  onConnectionStatusChanged('connected')
  expect(steps()).toEqual(['start', 'connected', 'connected'])
  starter.onLoginStateChanged(false)
  starter.onLoginStateChanged(true)
  expect(steps().slice(3)).toEqual(['stop', 'start', 'connected'])
})

test('connects anew ten times, 3 s apart, then gives up until the connection stands by itself', async () => {
  services.reconnect.mockRejectedValue(new Error('offline'))
  starter.onLoginStateChanged(true)
  await vi.advanceTimersByTimeAsync(29_000)
  expect(services.reconnect).toHaveBeenCalledTimes(9)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(services.reconnect).toHaveBeenCalledTimes(10)
  expect(services.reconnect).toHaveBeenCalledWith('token')
  onConnectionStatusChanged('connected')
  expect(steps()).toEqual(['start', 'connected'])
})

test('leaves a connection in the making alone, and stops asking after a logout', async () => {
  onConnectionStatusChanged('connecting')
  starter.onLoginStateChanged(true)
  await vi.advanceTimersByTimeAsync(6000)
  starter.onLoginStateChanged(false)
  onConnectionStatusChanged('unconnected')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(services.reconnect).not.toHaveBeenCalled()
})
