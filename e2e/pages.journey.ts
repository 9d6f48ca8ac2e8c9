import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { registerFeatures } from '~/app/features'
import { registerMemberFeatures } from '~/app/registerFeature'
import { allPages } from '~/navigation/pages'
import { accessFaults } from './accessFaults'
import { logIn, Place } from './Place'
import { playPhone, sayToApp } from './playPhone'

/**
 * Pages that can't lie on top here: the main page, pages for users who are not logged in, and calls that nobody has
 * made.
 */
const notOnTop = [
  '/',
  '/welcome',
  '/login',
  '/phone-login',
  '/fill-information',
  '/phone-call',
  '/ai-audio-call',
]

let place: Place
beforeAll(async () => {
  registerFeatures()
  await registerMemberFeatures()
  place = await Place.open()
})
afterAll(() => place?.close())

test('every page opens, fits a narrow phone with large letters, and can be used without seeing it', async () => {
  const page = await (await place.phone({ located: true })).newPage()
  await page.setViewportSize({ width: 320, height: 568 })
  // The other journeys have a phone that moves as most do. Here no page may wait for a movement that never comes.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  const browser = await page.context().newCDPSession(page)
  await browser.send('Page.setFontSizes', { fontSizes: { standard: 24 } })
  page.on('pageerror', (error) => place.errors.push(String(error)))
  await playPhone(page, 'android', { 'late_init.initSdk': true })
  await page.goto(`${place.service.url}?phone=android`)
  await page.getByRole('button', { name: '同意', exact: true }).click()
  const faults: string[] = []
  /** Waits until the page has the focus: screen readers then say its title. */
  const isTold = (path: string) =>
    expect.poll(() => page.locator(`[data-page="${path}"]:focus-within`).count(), { message: path }).toBe(1)
  const look = async (path: string) => {
    const found = [
      ...(await accessFaults(page)),
      ...(await page.evaluate(partsTooWide)),
      ...(await page.evaluate(cutTimes)),
    ]
    faults.push(...found.map((fault) => `${path}: ${fault}`))
  }
  await isTold('/login')
  await look('/login')
  await logIn(page, '13800000002')
  await page.getByRole('article').first().waitFor()
  await look('/')

  const person = place.service.world.personByPhone('13800000004')?.id
  for (const { path } of allPages()) {
    if (notOnTop.includes(path)) continue
    // The page opens as from a tapped notification: in the running app this is faster than a start at its address.
    const route = path.replace(':audioId', '101').replace(/:\w+/, String(person))
    await sayToApp(page, { channel: 'native_push_route_events', event: { route } })
    const top = page.locator(`[data-page="${route}"]`)
    await top.waitFor()
    await top.getByRole('status').filter({ hasText: '加载中' }).first().waitFor({ state: 'hidden' })
    await isTold(route)
    await look(path)
    await page.goBack()
    await top.waitFor({ state: 'detached' })
  }
  expect(faults).toEqual([])
  expect(place.errors).toEqual([])
})

/** Runs in the page, and gives what is cut at its side, or moves sideways though it only scrolls down. */
function partsTooWide(): string[] {
  const parts = [...document.querySelectorAll('[data-page] *:not([inert] *)')].filter((part) => {
    const { overflowX, overflowY } = getComputedStyle(part)
    const scrollsDown = overflowX === 'hidden' || part.scrollHeight > part.clientHeight
    return overflowY === 'auto' && scrollsDown && part.scrollWidth > part.clientWidth + 1
  })
  return parts.map((part) => `${part.className} is ${part.scrollWidth} wide, and has ${part.clientWidth}`)
}

/** Runs in the page, and gives the times of which only a part can be read. */
function cutTimes(): string[] {
  const times = [...document.querySelectorAll('[data-page] time:not([inert] *)')]
  return times
    .filter((time) => time.scrollWidth > time.clientWidth && getComputedStyle(time).overflow !== 'visible')
    .map(({ textContent }) => `"${textContent}" is cut`)
}

test('letters follow the text size that somebody has set, as far as the pages have room', async () => {
  const page = await place.start(await place.phone())
  await page.getByRole('button', { name: /^手机号?登录$/ }).click()
  const button = page.getByRole('button', { name: '同意并继续' })
  const browser = await page.context().newCDPSession(page)
  const sizes: number[] = []
  for (const standard of [16, 20, 48]) {
    await browser.send('Page.setFontSizes', { fontSizes: { standard } })
    sizes.push(await button.evaluate((element) => Number.parseFloat(getComputedStyle(element).fontSize)))
  }
  const [usual = 0] = sizes
  expect(sizes).toEqual([usual, 1.25 * usual, 1.3125 * usual])
})

test('at night a browser that darkens pages by itself leaves these as light as they are', async () => {
  const page = await (await place.phone()).newPage()
  await page.emulateMedia({ colorScheme: 'dark' })
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setAutoDarkModeOverride', { enabled: true })
  for (const [path, text] of [
    ['', '个人信息保护指引'],
    ['closed.html', '应用已关闭'],
    ['web/help.html', '有什么可以帮你？'],
  ] as const) {
    await page.goto(place.service.url + path)
    await page.getByText(text).waitFor()
    const { dominant } = await sharp(await page.screenshot()).stats()
    expect(Math.min(...Object.values(dominant)), path).toBeGreaterThan(200)
  }
})
