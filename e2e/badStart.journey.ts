import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

/**
 * Taps the offer to load the page anew, each time that it appears. Chromium before 156, like most browsers, remembers
 * until then that a file was lost.
 */
async function takeOffers(page: Page, name: string): Promise<void> {
  const offer = page.getByRole('button', { name })
  for (;;) await offer.click()
}

test('what a login loses on the way comes later: code, messages, the online mark, the top of the home page', async () => {
  const person = place.service.world.personByPhone('13800000002') ?? expect.fail()
  person.online = false
  const phone = await place.phone({ located: true })
  const asked = new Map<string, number>()
  await phone.route(/\/js\/(begin|showUpgradeDialog)/, (route) => {
    const file = route.request().url()
    const times = (asked.get(file) ?? 0) + 1
    asked.set(file, times)
    // A page requests a file ahead of time, and again when it loads the file. Each of the two requests is lost.
    return times <= 2 ? route.abort() : route.continue()
  })
  for (const path of ['user/app/online', 'user/app/findNews']) {
    place.service.faults.next(path, { broken: 'lost' })
  }
  place.service.faults.next('social/friend/home/info', { broken: 'status' })

  const page = await place.start(phone)
  takeOffers(page, '重新启动').catch(() => {})
  await logIn(page, '13800000002')
  const unread = page.getByRole('navigation').getByText(/^\d+$/)
  await unread.waitFor()
  await openTab(page, '交友')
  await page.getByRole('button', { name: 'AI伙伴' }).waitFor()
  await expect.poll(() => person.online).toBe(true)
  expect(asked.size).toBeGreaterThan(0)

  // The dialog of a forced update comes, although its code was lost at first.
  const order = { version: '9.0.0', updateType: 'Force' }
  await fetch(`${place.service.url}control`, { method: 'POST', body: JSON.stringify(order) })
  await page.reload()
  await page.getByRole('dialog', { name: '发现新版本' }).waitFor()
  expect(place.errors).toEqual([])
})

test('the first question is there as soon as the page is, however long everything else takes', async () => {
  const phone = await place.phone()
  await phone.route(/\/(js|assets)\//, () => {})
  const page = await phone.newPage()
  await page.goto(place.url, { waitUntil: 'commit' })
  const agree = page.getByRole('button', { name: '同意', exact: true })
  await agree.waitFor()
  // "outset" is the browser's own look for buttons: the styles are missing.
  expect(await agree.evaluate((button) => getComputedStyle(button).borderStyle)).not.toBe('outset')
  await phone.close()
})

test("the app's own code may be lost at the very first start, and the user goes on as if it had not been", async () => {
  // After two losses the page helps itself; after a third it has to be loaded anew, and remembers the user's answer.
  for (const lost of [2, 3]) {
    const phone = await place.phone()
    let asked = 0
    await phone.route(/\/js\/index-.*js$/, (route) => (++asked <= lost ? route.abort() : route.continue()))
    const page = await place.start(phone)
    takeOffers(page, '重试').catch(() => {})
    await page.getByRole('button', { name: '手机号登录' }).waitFor()
    await phone.close()
  }
  expect(place.errors).toEqual([])
})

test('whoever loses the code that seals all requests is offered a new start, and logs in after it', async () => {
  const phone = await place.phone({ located: true })
  let isLost = true
  await phone.route(/\/js\/sealing-/, (route) => (isLost ? route.abort() : route.continue()))
  const page = await place.start(phone)
  const offer = page.getByRole('button', { name: '重新启动' })
  await offer.waitFor()
  isLost = false
  await offer.click()
  await logIn(page, '13800000002')
  await page.getByRole('navigation').waitFor()
  expect(place.errors).toEqual([])
})

test('whoever has a browser that is too old reads so', async () => {
  const phone = await place.phone()
  await phone.addInitScript(() => Reflect.deleteProperty(Intl, 'Segmenter'))
  const page = await place.open(phone)
  await page.getByText('浏览器版本太旧，请更新后再打开').waitFor()
  expect(await page.getByRole('button').count()).toBe(0)
  expect(place.errors).toEqual([])
})
