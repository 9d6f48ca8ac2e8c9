import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { portrait } from '../art/people/portrait'
import { logIn, Place } from '../e2e/Place'
import type { World } from '../service/world'
import type { Figure } from './tools/Figure'
import { listen } from './tools/listen'
import { memoryOf } from './tools/memoryOf'
import { phoneOfLists, scrollThrough } from './tools/scrollThrough'

const PEOPLE = 2000
const MB = 2 ** 20
const STRETCH = 50
const STRETCHES = 16
/** The longest time that a task may take, in ms. */
const LONGEST = 50

/**
 * Measures the home list of the real app: scrolls through 2,000 people, and comes back to the list from a person's
 * page.
 */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  const photos = await servePhotos()
  try {
    fill(place.service.world, photos.url)
    const page = await place.start(await place.phone(phoneOfLists))
    await logIn(page, '13800000001')
    await page.getByRole('button', { name: '不同意' }).click()

    let before = await memoryOf(page)
    const longest = await scrollThrough(page, {
      count: STRETCHES,
      limit: LONGEST,
      async open() {
        await page.goto(place.service.url)
        await page.getByRole('article').first().waitFor()
        await scroll(page, 300)
        before = await memoryOf(page)
        await scroll(page, PEOPLE - STRETCHES * STRETCH)
      },
      pass: (stretch) => scroll(page, PEOPLE - (STRETCHES - stretch) * STRETCH),
    })
    const after = await memoryOf(page)
    const returning = await comeBack(page)
    return [
      {
        name: `Longest task while ${STRETCHES * STRETCH} of ${PEOPLE} people go by, slowed 4 times`,
        value: longest,
        unit: 'ms',
        limit: LONGEST,
      },
      { name: 'Memory for 1,700 more people', value: (after.heap - before.heap) / MB, unit: 'MB', limit: 12 },
      { name: 'Elements for them', value: after.elements - before.elements, unit: 'elements', limit: 200 },
      ...returning,
    ]
  } finally {
    photos.close()
    await place.close()
  }
}

/**
 * Serves photos as JPEG, as a real service does. The local service's pictures are drawings (SVG), which cost more to
 * show.
 */
async function servePhotos(): Promise<{ url: string; close: () => void }> {
  const drawings = Array.from({ length: 40 }, (_, i) => portrait(i, { sex: i % 2 ? 'Male' : 'Female' }))
  const photos = await Promise.all(
    drawings.map((drawing) => sharp(Buffer.from(drawing)).resize(400, 400).jpeg().toBuffer()),
  )
  return listen((request, response) => {
    const number = Number(request.url?.replace(/\D/g, '')) % photos.length
    response.writeHead(200, { 'content-type': 'image/jpeg', 'cache-control': 'max-age=3600' })
    response.end(photos[number])
  })
}

/**
 * Adds people to the service until there are enough: copies of those who are there, each with a name and photos of its
 * own.
 */
function fill(world: World, photoUrl: string): void {
  const originals = world.residents()
  for (let i = 0; world.people.size <= PEOPLE; i++) {
    const original = originals[i % originals.length]
    if (!original) return
    world.addPerson((id) => ({
      ...original,
      id,
      nickname: `${original.nickname}${i}`,
      headPic: `${photoUrl}${id}.jpg`,
      photos: original.photos.map((_, number) => `${photoUrl}${id}${number}.jpg`),
    }))
  }
}

/** Scrolls fast until so many people have gone by, and waits until the last rows are complete. */
const scroll = (page: Page, people: number): Promise<void> =>
  page.evaluate(async (people) => {
    const area = document.querySelector('article')?.closest('[data-scroller]')
    if (!area) throw new Error('Nothing scrolls')
    const end = performance.now() + 120_000
    while (area.scrollTop < people * 105 && performance.now() < end) {
      const top = area.scrollTop
      area.scrollTop += 200
      await new Promise(requestAnimationFrame)
      if (area.scrollTop === top && area.textContent?.includes('没有更多数据')) break
    }
    if (area.scrollTop < people * 90) throw new Error(`The list ended at ${area.scrollTop}`)
    await new Promise((rested) => setTimeout(rested, 500))
  }, people)

async function comeBack(page: Page) {
  const top = () =>
    page.evaluate(() => document.querySelector('article')?.closest('[data-scroller]')?.scrollTop ?? -1)
  await page.evaluate(() => {
    const area = document.querySelector('article')?.closest('[data-scroller]')
    if (area) area.scrollTop = 50_000
  })
  await page.waitForTimeout(300)
  const before = await top()
  let requests = 0
  page.on('request', (request) => {
    if (/social\/friend\/home\/(?:nearby|newUser|recommend)/.test(request.url())) requests++
  })
  // A click by Playwright would first scroll to the row.
  await page
    .getByRole('button', { name: /的主页$/ })
    .nth(3)
    .evaluate((row: HTMLElement) => row.click())
  await page.waitForURL(/personal-home/)
  await page.waitForTimeout(500)
  await page.goBack()
  await page.waitForTimeout(500)
  return [
    {
      name: 'The list has moved after coming back',
      value: Math.abs((await top()) - before),
      unit: 'px',
      limit: 0,
    },
    { name: 'Requests for coming back to it', value: requests, unit: 'requests', limit: 0 },
  ]
}
