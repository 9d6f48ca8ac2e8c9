import type { Page } from 'playwright-core'
import { logIn, openTab, Place } from '../e2e/Place'
import { relations } from '../service/people/relations'
import type { Figure } from './tools/Figure'
import { median } from './tools/inTurns'
import { slowDown } from './tools/slowDown'

declare global {
  interface Window {
    timeToOpen(button: string, place: number, wanted: string): Promise<number>
  }
}

const RUNS = 7
/** A busy machine needs up to 2.5 times as long for the first page; it was 3.5 where the code was not fetched ahead. */
const LIMIT = 3
/** Intimacy, for a chat that begins with its messages. */
const NOT_CLOSE = 100
/** A user reads the first page before opening another one. */
const READING_MS = 3000

const personal = {
  name: "Somebody's page",
  button: '[aria-label$="的主页"]',
  wanted: '[data-page^="/personal-home"] [data-scroller]',
}
const chat = {
  name: 'A chat',
  button: '[data-conversation^="1"] > button',
  wanted: '[data-page^="/chat"] [role="log"]',
}

/** From a tap to the page that it opens: the first of its kind since the app's start, and the next one. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const phone = await place.phone({ located: true })
    await phone.addInitScript({ path: new URL('./tools/timeToOpen.js', import.meta.url).pathname })
    const login = await place.start(phone)
    await logIn(login, '13800000002')
    await login.getByRole('article').first().waitFor()
    await login.close()
    // Close friends would see their calendar first.
    const { world } = place.service
    const me = world.personByPhone('13800000002')?.id ?? 0
    for (const { id } of relations(world).friendsOf(me)) relations(world).set(me, id, NOT_CLOSE)

    const times = new Map(
      [personal, chat].map((kind) => [kind, { first: [] as number[], next: [] as number[] }]),
    )
    for (let run = 0; run < RUNS; run++) {
      const page = await place.open(phone)
      await slowDown(page)
      await page.getByRole('article').first().waitFor()
      await page.waitForTimeout(READING_MS)
      for (const [kind, { first, next }] of times) {
        if (kind === chat) await openTab(page, '消息')
        await page.locator(kind.button).first().waitFor()
        first.push(await open(page, kind, 0))
        next.push(await open(page, kind, 1), await open(page, kind, 2))
      }
      await page.close()
    }
    return [...times].map(([{ name }, { first, next }]) => ({
      name: `${name}, opened for the first time since the start, against the next`,
      value: median(first) / median(next),
      unit: 'times as long',
      limit: LIMIT,
    }))
  } finally {
    await place.close()
  }
}

async function open(page: Page, { button, wanted }: typeof chat, place: number): Promise<number> {
  const time = await page.evaluate(([one, nth, other]) => window.timeToOpen(one, nth, other), [
    button,
    place,
    wanted,
  ] as const)
  await page.goBack()
  await page.locator(wanted).waitFor({ state: 'detached' })
  return time
}
