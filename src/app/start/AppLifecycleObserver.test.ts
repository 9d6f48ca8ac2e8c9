import { afterEach, expect, test, vi } from 'vitest'
import { isForeground, setAppForeground } from '~/core/appState'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { AppLifecycleObserver } from './AppLifecycleObserver'

afterEach(() => setAppForeground(true))

test('an app that starts in the background is there until it comes to the front', () => {
  const phone = installFakePlatform()
  phone.lifecycle.emit('paused')
  new AppLifecycleObserver({ start: vi.fn(), stop: vi.fn(), stopLater: vi.fn() })
  expect(isForeground.state).toBe(false)
  phone.lifecycle.emit('resumed')
  expect(isForeground.state).toBe(true)
})

test('the heartbeat follows the app to the background and back, on HarmonyOS by the native side too', () => {
  const phone = installFakePlatform({ name: 'ohos' })
  const heartbeat = { start: vi.fn(), stop: vi.fn(), stopLater: vi.fn() }
  new AppLifecycleObserver(heartbeat)
  const calls = () => Object.values(heartbeat).map((call) => call.mock.calls.length)

  phone.lifecycle.emit('inactive', 'paused')
  expect([calls(), isForeground.state]).toEqual([[0, 0, 2], false])
  phone.channels.emit('native_app_lifecycle_events', 'foreground')
  expect([calls(), isForeground.state]).toEqual([[1, 0, 2], true])
  phone.channels.emit('native_app_lifecycle_events', 'background')
  phone.channels.emit('native_app_lifecycle_events', 'something else')
  phone.lifecycle.emit('detached')
  expect([calls(), isForeground.state]).toEqual([[1, 1, 3], false])
})
