import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { photo } from '../art/people/photo'
import { logIn, openTab, Place } from '../e2e/Place'
import { allPosts } from '../service/features/posts/allPosts'
import { writePost } from '../service/features/posts/oldPosts'
import { type Theme, words } from '../service/features/posts/words'
import { makeFilm } from '../service/people/makeFilm'
import { SeededRandom } from '../service/people/random'
import type { World } from '../service/world'
import type { Figure } from './tools/Figure'
import { inTurns } from './tools/inTurns'
import { listen } from './tools/listen'
import { memoryOf } from './tools/memoryOf'
import { phoneOfLists, scrollThrough } from './tools/scrollThrough'
import { startApp } from './tools/startApp'

const POSTS = 1000
const STRETCHES = 20
/** The usual height of a post, in px. */
const HEIGHT = 300
const ROUNDS = 7
/** The longest time that a task may take, in ms. */
const LONGEST = 50

/** Measures the square of the real app: scrolls past a thousand posts, and comes back to the list from other pages. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  const media = await serveMedia()
  try {
    fill(place.service.world, media.url)
    const phone = await place.phone({ ...phoneOfLists, located: true })
    const page = await place.start(phone)
    await logIn(page, '13800000001')
    await page.getByRole('article').first().waitFor()

    const { url } = place.service
    // The films among the posts play only where no less motion is wished.
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    let before = await memoryOf(page)
    let shown = 0
    const longest = await scrollThrough(page, {
      count: STRETCHES,
      limit: LONGEST,
      async open() {
        await page.goto(`${url}?tabKey=dynamic`)
        await page.getByRole('tab', { name: '最新' }).evaluate((tab: HTMLElement) => tab.click())
        await page.locator(listed).first().waitFor()
        await scrollTo(page, HEIGHT * 100)
        before = await memoryOf(page)
      },
      async pass(stretch) {
        const end = HEIGHT * (100 + ((POSTS - 200) * stretch) / STRETCHES)
        shown = Math.max(shown, await scrollTo(page, end))
      },
    })
    const after = await memoryOf(page)
    await page.emulateMedia({ reducedMotion: 'reduce' })
    const returning = await comeBack(page)
    await page.close()

    const times = await inTurns(ROUNDS, {
      posts: async () => (await startApp(phone, `${url}?tabKey=dynamic`, '[data-tab="dynamic"] article')).ms,
      people: async () => (await startApp(phone, url, '[data-tab="home"] article')).ms,
    })
    return [
      {
        name: `Longest task while ${POSTS} posts go by, slowed 4 times`,
        value: longest,
        unit: 'ms',
        limit: LONGEST,
      },
      { name: 'Most posts in the document', value: shown, unit: 'posts', limit: 60 },
      {
        name: 'Memory for 800 more posts',
        value: (after.heap - before.heap) / 2 ** 20,
        unit: 'MB',
        limit: 6,
      },
      { name: 'Elements for them', value: after.elements - before.elements, unit: 'elements', limit: 200 },
      ...returning,
      {
        name: 'The first post at a start, against the first person',
        value: times.posts / times.people,
        unit: 'times as late',
        limit: 1.5,
      },
    ]
  } finally {
    media.close()
    await place.close()
  }
}

/** Serves photos and films as people take them: made of dots, unlike the drawings of the local service. */
async function serveMedia(): Promise<{ url: string; close: () => void }> {
  const photos = await Promise.all(
    Array.from({ length: 40 }, (_, i) =>
      sharp(Buffer.from(photo(i)))
        .jpeg()
        .toBuffer(),
    ),
  )
  const film = Buffer.from(await makeFilm(1, (at) => photo(1, 'sea', at)))
  return listen((request, response) => {
    const [, isFilm, number] = /^\/(film)?(\d+)/.exec(request.url ?? '') ?? []
    response.writeHead(200, {
      'content-type': isFilm ? 'video/mp4' : 'image/jpeg',
      'cache-control': 'max-age=3600',
    })
    response.end(isFilm ? film : photos[Number(number) % photos.length])
  })
}

function fill(world: World, mediaUrl: string): void {
  const random = new SeededRandom(1)
  const themes = Object.keys(words) as Theme[]
  const address = (path: string) => `${mediaUrl}${random.between(0, 9999)}.jpg?${path.split('?')[1]}`
  for (const person of world.people.values()) person.headPic = `${mediaUrl}${person.id}.jpg`
  for (let i = 0; i < POSTS; i++) {
    const theme = random.pick(themes)
    const post = writePost(world, random, theme, random.pick(words[theme]), world.now() - i * 60_000)
    allPosts(world).add({
      ...post,
      pictures: post.pictures.map((picture) => ({ ...picture, pic: address(picture.pic) })),
      film: post.film && { video: `${mediaUrl}film${i}.mp4`, cover: address(post.film.cover) },
    })
  }
}

/** Finds the posts of the tab that is in sight. */
const listed = '[data-tab="dynamic"] [role="tabpanel"]:not([inert]) article'

/**
 * Scrolls fast to a place, and waits until the posts there are complete. Gives the most posts that were in the document
 * at a time.
 */
const scrollTo = (page: Page, end: number): Promise<number> =>
  page.evaluate(
    async ([end, listed]) => {
      const area = document.querySelector(listed)?.closest('[data-scroller]')
      if (!area) throw new Error('Nothing scrolls')
      const until = performance.now() + 120_000
      let shown = 0
      while (area.scrollTop < end && performance.now() < until) {
        area.scrollTop += 200
        await new Promise(requestAnimationFrame)
        shown = Math.max(shown, document.querySelectorAll(listed).length)
      }
      if (area.scrollTop < end) throw new Error(`The list ended at ${area.scrollTop}`)
      await new Promise((rested) => setTimeout(rested, 500))
      return shown
    },
    [end, listed] as const,
  )

/** Opens a post, a chat and another tab in turn, and measures whether the list has moved after each. */
async function comeBack(page: Page): Promise<Figure[]> {
  const top = () =>
    page.evaluate(
      (listed) => document.querySelector(listed)?.closest('[data-scroller]')?.scrollTop ?? -1,
      listed,
    )
  const before = await top()
  let requests = 0
  page.on('request', (request) => {
    if (/social\/post\/list/.test(request.url())) requests++
  })
  for (const opens of ['的动态', '私聊']) {
    await page.evaluate(
      ([listed, opens]) => {
        const buttons = [...document.querySelectorAll<HTMLElement>(`${listed} button`)]
        buttons.find((one) => (one.ariaLabel ?? one.textContent)?.endsWith(opens))?.click()
      },
      [listed, opens] as const,
    )
    // After a way back that no finger has gone, the address waits for the next touch.
    await page.locator('[data-page^="/dynamic-detail"], [data-page^="/chat"]').waitFor()
    await page.waitForTimeout(500)
    await page.goBack()
    await page.waitForTimeout(500)
  }
  await openTab(page, '我的')
  await openTab(page, '动态')
  await page.waitForTimeout(500)
  const moved = Math.abs((await top()) - before)
  return [
    { name: 'The list has moved after coming back', value: moved, unit: 'px', limit: 0 },
    { name: 'Requests for coming back to it', value: requests, unit: 'requests', limit: 0 },
  ]
}
