import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, Place } from './Place'
import { heardByPhone, playPhone, sayToApp } from './playPhone'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('in the web view of an Android app the phone is asked first, closes the app and opens pages', async () => {
  const page = await (await place.phone({ located: true })).newPage()
  await playPhone(page, 'android', {
    'native_app.quit': null,
    'native_app.leave': null,
    'late_init.initSdk': true,
  })
  await page.goto(`${place.service.url}?phone=android`)
  const heard = (name: string) => expect.poll(() => heardByPhone(page)).toContain(name)
  await page.getByRole('button', { name: '不同意并退出' }).click()
  await heard('native_app.quit')

  await page.reload()
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await logIn(page, '13800000001')
  await page.getByRole('article').first().waitFor()
  await heard('native_location.privacyAgreed')
  await sayToApp(page, { channel: 'native_push_route_events', event: { route: '/settings' } })
  await page.getByText('退出登录').waitFor()
  await page.goBack()
  await page.getByRole('article').first().waitFor()
  await page.goBack()
  await heard('native_app.leave')
})

test('HarmonyOS sends its port once the page has loaded, before the app has come; nobody else can', async () => {
  const context = await place.phone()
  await context.route('https://stranger.example/', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<script>
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = () => parent.postMessage('stranger heard', '*')
        parent.postMessage('phone', '*', [port2])
      </script>`,
    }),
  )
  const page = await context.newPage()
  await context.route('**/js/index-*.js', async (route) => {
    await page.waitForLoadState()
    await route.continue()
  })
  await playPhone(page, 'ohos', { 'splash.hide': true })
  await page.addInitScript(() => {
    addEventListener('message', ({ data }) => {
      if (data === 'stranger heard') document.title = data
    })
    addEventListener('DOMContentLoaded', () => {
      const frame = document.createElement('iframe')
      frame.src = 'https://stranger.example/'
      if (window.parent === window) document.body.append(frame)
    })
  })
  await page.goto(`${place.service.url}?phone=ohos`)
  await expect.poll(() => heardByPhone(page)).toContain('splash.hide')
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await page.getByRole('button', { name: '华为账号一键登录' }).waitFor()
  expect(await heardByPhone(page)).toContain('native_location.privacyAgreed')
  expect(await page.title()).not.toBe('stranger heard')
})

test('who does not agree finds the app closed, and a way back', async () => {
  const page = await (await place.phone()).newPage()
  await page.goto(place.service.url)
  await page.getByRole('button', { name: '不同意并退出' }).click()
  await page.getByText('应用已关闭').waitFor()
  await page.getByRole('link', { name: '重新打开' }).click()
  await page.getByRole('button', { name: '同意', exact: true }).waitFor()
})
