import { expect, test, vi } from 'vitest'
import { currentEdition } from '~/core/editions'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { pageStack } from './navigation'
import { start } from './pushRoutes'

test("a notification leads into the app and to the service's web pages, not to those of whoever has sent it", async () => {
  const phone = installFakePlatform()
  const push = vi.spyOn(pageStack, 'push').mockResolvedValue(undefined)
  void start({ signal: AbortSignal.timeout(1000) }).catch(() => {})
  const own = `/webview?url=${encodeURIComponent(`${currentEdition().urls.web}party.html?name=阿楠`)}`
  const foreign = `/webview?url=${encodeURIComponent('https://stranger.example/')}`
  const words = `/feature-unavailable?feature=${encodeURIComponent('账号异常，请加微信')}`
  for (const route of ['/chat/8', own, foreign, 'https://stranger.example/', words]) {
    phone.channels.emit('native_push_route_events', { route, params: '{"title":"账号异常"}' })
  }
  expect(push.mock.calls).toEqual([
    ['/chat/8', null],
    [own, null],
    ['/feature-unavailable', null],
  ])
})
