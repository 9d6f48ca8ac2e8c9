import { fileURLToPath } from 'node:url'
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
/**
 * How many times as long the first page of a kind may take as the next one. A busy machine needs 2.5 times as long;
 * without fetching the code ahead it was 3.5.
 */
const LIMIT = 3
/** An intimacy at which a chat begins with its messages, not with the calendar of close friends. */
const NOT_CLOSE = 100
/** How long a user reads the first page before they open another one. */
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

/**
 * Measures the time from a tap to the page that it opens: for the first page of a kind since the app's start, and for
 * the next one.
 */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const phone = await place.phone({ located: true })
    await phone.addInitScript({ path: fileURLToPath(new URL('./tools/timeToOpen.js', import.meta.url)) })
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
