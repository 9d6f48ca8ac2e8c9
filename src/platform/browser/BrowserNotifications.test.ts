// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import { runInNewContext } from 'node:vm'
import { afterEach, expect, test, vi } from 'vitest'
import { BrowserNotifications } from './BrowserNotifications'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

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

test('a picture that does not load holds up no notification for long, nor those after it', async () => {
  vi.useFakeTimers()
  const shown: unknown[] = []
  const listeners: Record<string, (event: object) => void> = {}
  runInNewContext(readFileSync('public/notifications.js', 'utf8'), {
    addEventListener: (name: string, listener: (event: object) => void) => (listeners[name] = listener),
    registration: {
      showNotification: async (title: string, { icon }: { icon?: string }) => shown.push([title, icon]),
    },
    AbortSignal: {
      timeout(ms: number) {
        const limit = new AbortController()
        setTimeout(() => limit.abort(), ms)
        return limit.signal
      },
    },
    fetch: (picture: string, { signal }: { signal: AbortSignal }) =>
      picture === 'dead.jpg'
        ? new Promise((_, fail) => signal.addEventListener('abort', fail))
        : Promise.resolve(new Response()),
    console,
  })
  for (const [title, icon] of [
    ['小满', 'dead.jpg'],
    ['阿楠', 'dead.jpg'],
    ['老周', '8.jpg'],
  ]) {
    listeners.message?.({ data: { show: { title, icon } }, source: { id: '1' }, waitUntil() {} })
  }
  await vi.advanceTimersByTimeAsync(3000)
  expect(shown).toEqual([
    ['小满', undefined],
    ['阿楠', undefined],
    ['老周', '8.jpg'],
  ])
})

test('a tap leads to its chat also after an update, while the worker of the earlier version still hears of it', () => {
  const worker = new EventTarget()
  vi.stubGlobal('navigator', { serviceWorker: Object.assign(worker, { getRegistration: async () => null }) })
  const tapped = vi.fn()
  new BrowserNotifications().onTap(tapped)
  worker.dispatchEvent(new MessageEvent('message', { data: '1/10002' }))
  expect(tapped.mock.calls).toEqual([['1/10002']])
})
