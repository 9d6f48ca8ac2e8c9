import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentEdition } from '~/core/editions'
import { isLoggedInProvider } from '~/core/session'
import { refused } from '~/platform/fake/FakeChannels'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { pageStack } from './navigation'
import { start } from './pushRoutes'

beforeEach(() => isLoggedInProvider.set(true))
afterEach(() => void vi.unstubAllGlobals())

// The app listens to its phone for as long as it runs.
const phone = installFakePlatform()

test("a notification leads into the app and to the service's web pages, not to those of whoever has sent it", async () => {
  const push = vi.spyOn(pageStack, 'push').mockResolvedValue(undefined)
  void start({ signal: AbortSignal.timeout(1000) }).catch(() => {})
  const webPage = (url: string) => `/webview?url=${encodeURIComponent(url)}`
  const own = new URL('party.html?name=阿楠', currentEdition().urls.web).href
  const foreign = 'https://stranger.example/'
  const words = `/feature-unavailable?feature=${encodeURIComponent('账号异常，请加微信')}`
  const hidden = `${webPage(own)}&url=${encodeURIComponent(foreign)}`
  for (const route of ['/chat/8', webPage(`${own}&nav=h`), hidden, webPage(foreign), foreign, words]) {
    phone.channels.emit('native_push_route_events', { route, params: '{"title":"账号异常"}' })
  }
  // The next user is still registering.
  isLoggedInProvider.set(false)
  phone.channels.emit('native_push_route_events', { route: '/chat/9' })
  expect(push.mock.calls).toEqual([
    ['/chat/8', null],
    [webPage(own), null],
    [webPage(own), null],
    ['/feature-unavailable', null],
  ])
})

test('the notification that has started the app opens its page once, not again after a reload', async () => {
  const tab = new Map<string, string>()
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => tab.get(key) ?? null,
    setItem: (key: string, value: string) => void tab.set(key, value),
  })
  const push = vi.spyOn(pageStack, 'push').mockResolvedValue(undefined)
  const { signal } = new AbortController()
  // After a lost answer, the next call of `start` asks again.
  phone.channels.answer('native_push_route', 'getInitialPushRoute', refused('timeout'))
  await start({ signal }).catch(() => {})
  phone.channels.answer('native_push_route', 'getInitialPushRoute', { route: '/chat/8' })
  for (let run = 0; run < 3; run++) await start({ signal })
  expect(push.mock.calls).toEqual([['/chat/8', null]])
})
