import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { launchBrowser } from '../scripts/browser.mjs'
import { Place } from './Place'

let browser: Promise<Browser>
let place: Place
beforeAll(async () => {
  // The light browser of the other journeys has no notifications.
  browser = launchBrowser()
  place = await Place.open(() => browser)
})
afterAll(async () => {
  await place?.close()
  await (await browser)?.close()
})

const [ME, FRIEND] = [10_902, 10_002]

/** Turns on the switch "notifications outside the app", which is off at first. */
const allowNotifications = (page: Page) =>
  page.evaluate(
    () =>
      new Promise((done, failed) => {
        const opening = indexedDB.open('app')
        opening.onerror = failed
        opening.onsuccess = () => {
          const values = opening.result.transaction('values', 'readwrite').objectStore('values')
          const key = 'msg_outside_notify_enabled'
          values.put({ box: 'settings', key, value: true }).onsuccess = done
        }
      }),
  )

/** Lets the user look at another window, or come back. */
const look = (page: Page, visibility: 'visible' | 'hidden') =>
  page.evaluate((visibility) => {
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: visibility })
    document.dispatchEvent(new Event('visibilitychange'))
  }, visibility)

test('a message to an app in the background is notified; a tap leads to its chat', async () => {
  const page = await place.loggedIn('13800000002')
  await page.getByRole('article').first().waitFor()
  await allowNotifications(page)
  await page.reload()
  await page.getByRole('article').first().waitFor()
  // The page shows people before messaging is connected.
  await expect.poll(() => place.service.world.im?.isConnected(ME)).toBe(true)
  await look(page, 'hidden')
  const write = (content: string) => place.service.world.im.send({ from: FRIEND, to: ME, content })
  write('在吗？')
  const phone = page.context()
  const worker = phone.serviceWorkers()[0] ?? (await phone.waitForEvent('serviceworker'))
  // A browser that is asked for its notifications while it shows a new one forgets the new one. So the worker tells
  // when a notification has been shown. Its code is a text, since the types here are those of a page.
  await worker.evaluate(`{
    self.done = []
    registration.showNotification = async (title, options) => {
      await ServiceWorkerRegistration.prototype.showNotification.call(registration, title, options)
      done.push(options.body)
    }
  }`)
  write('在忙吗？')
  await expect.poll(() => worker.evaluate('done')).toContain('在忙吗？')
  const shown = () =>
    worker.evaluate<string[]>(
      'registration.getNotifications().then((all) => all.map(({ title, body }) => `${title}: ${body}`))',
    )
  expect(await shown()).toEqual(['老周的慢生活: 在忙吗？'])

  const tap = () =>
    worker.evaluate(
      'registration.getNotifications().then(([notification]) => void dispatchEvent(new NotificationEvent("notificationclick", { notification })))',
    )
  // The browser may have loaded the page anew by then.
  await page.reload()
  await page.getByRole('article').first().waitFor()
  await tap()
  await look(page, 'visible')
  await page.getByRole('log').getByText('在忙吗？').waitFor()
  await expect.poll(shown).toEqual([])

  // Or it has ended the page, and the tap opens the app.
  await page.getByRole('button', { name: '返回' }).click()
  await look(page, 'hidden')
  write('还在吗？')
  await expect.poll(() => worker.evaluate('done')).toContain('还在吗？')
  await page.goto('about:blank')
  await tap()
  await page.goto(place.url)
  await page.getByRole('log').getByText('还在吗？').waitFor()

  // Whoever finds the phone reads nothing any more once its user has gone to another one.
  await look(page, 'hidden')
  // The end of the first notification may come late, and take the next one of the same chat along.
  const notified = async () => {
    if ((await shown()).length === 0) write('今晚八点老地方')
    return shown()
  }
  await expect.poll(notified, { interval: 3000 }).toEqual(['老周的慢生活: 今晚八点老地方'])
  await page.goto('about:blank')
  const tablet = await place.loggedIn('13800000002')
  await tablet.getByRole('article').first().waitFor()
  await page.goto(place.url)
  await page.getByRole('button', { name: '手机号登录' }).waitFor()
  // A browser without a screen forgets its notifications after half a minute anyway.
  await expect.poll(shown, { timeout: 15_000 }).toEqual([])
})
