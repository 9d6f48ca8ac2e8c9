import { expect, test, vi } from 'vitest'
import { currentEdition } from '~/core/editions'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { pageStack } from './navigation'
import { start } from './pushRoutes'

test("a notification leads into the app and to the service's web pages, not to those of whoever has sent it", async () => {
  const phone = installFakePlatform()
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
  expect(push.mock.calls).toEqual([
    ['/chat/8', null],
    [webPage(own), null],
    [webPage(own), null],
    ['/feature-unavailable', null],
  ])
})
