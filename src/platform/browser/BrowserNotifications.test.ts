// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { BrowserNotifications } from './BrowserNotifications'

afterEach(() => vi.unstubAllGlobals())

test('a notification comes also when the worker that shows it could not be fetched for the one before', async () => {
  const postMessage = vi.fn()
  const register = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  vi.stubGlobal('Notification', { permission: 'granted' })
  vi.stubGlobal('navigator', {
    serviceWorker: { register, ready: { active: { postMessage } }, addEventListener: () => {} },
  })
  const notifications = new BrowserNotifications()
  await notifications.show({ id: 1, title: '小满', body: '在吗' })
  await notifications.show({ id: 1, title: '小满', body: '在忙吗' })
  expect(postMessage.mock.calls).toMatchObject([[{ show: { body: '在忙吗' } }]])
})
