import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright-core'
import { logIn, Place } from '../e2e/Place'
import { blankPerson } from '../service/people/people'
import type { World } from '../service/world'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'

declare global {
  interface Window {
    watchConversations(): void
    stopWatching(): number
    readConversations(): Promise<string[]>
    timeOfFirstRows(): Promise<number>
  }
}

const MESSAGES = 2000
const CHATS = 200
const RUNS = 7

/**
 * Measures the message tab of the built app: during a burst of messages, and its opening with few and with many chats.
 */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const burst = await measureBurst(place)
    const few = await measureOpening(place, '13800000002', 50)
    const many = await measureOpening(place, '13800000003', 2000)
    return [
      {
        name: `Chats wrong or out of place after ${MESSAGES} messages in ${CHATS}`,
        value: burst.wrong,
        unit: 'chats',
        limit: 0,
      },
      { name: 'Longest task of the page meanwhile', value: burst.longest, unit: 'ms', limit: 50 },
      { name: 'Most redraws of the list in a frame', value: burst.redraws, unit: 'redraws', limit: 1 },
      { name: 'First rows of 2,000 chats, against 50', value: many / few, unit: 'times as late', limit: 2 },
    ]
  } finally {
    await place.close()
  }
}

async function measureBurst(place: Place) {
  const { world } = place.service
  const page = await phoneOf(place, '13800000001')
  await page.locator('nav button', { hasText: '消息' }).click()
  await page.locator('[data-conversation]').first().waitFor()
  const people = strangers(world, CHATS)
  const me = world.personByPhone('13800000001')?.id ?? 0
  const last = new Map<number, string>()

  const longest = await longestTask(page, async () => {
    await page.evaluate(() => window.watchConversations())
    for (let i = 0; i < MESSAGES; i++) {
      // Each round has another order, so that no chat keeps its place.
      const from = people[(i * 37 + Math.floor(i / CHATS) * 11) % CHATS] ?? 0
      last.delete(from)
      last.set(from, `第${i}条消息`)
      world.im?.send({ from, to: me, content: `第${i}条消息` })
    }
    await page.getByText(`第${MESSAGES - 1}条消息`, { exact: true }).waitFor()
    await page.waitForTimeout(3000)
  })
  const redraws = await page.evaluate(() => window.stopWatching())
  const rows = (await page.evaluate(() => window.readConversations())).filter((row) => row.includes('新朋友'))
  const wrong = [...last].reverse().filter(([id, text], place) => {
    const row = rows[place] ?? ''
    return !row.startsWith(`${id}: ${MESSAGES / CHATS}新朋友`) || !row.endsWith(text)
  })
  await page.context().close()
  return { wrong: wrong.length, longest, redraws }
}

/** Gives the median time from the tap on the tab, right after the app's start, to its first rows. */
async function measureOpening(place: Place, phone: string, chats: number): Promise<number> {
  const { world } = place.service
  const page = await phoneOf(place, phone)
  const me = world.personByPhone(phone)?.id ?? 0
  for (const from of strangers(world, chats)) world.im?.send({ from, to: me, content: '很高兴认识你' })
  await page.waitForTimeout(2000 + chats * 3)
  const times: number[] = []
  for (let run = 0; run < RUNS; run++) {
    await page.reload()
    times.push(await page.evaluate(() => window.timeOfFirstRows()))
  }
  await page.context().close()
  return times.sort((a, b) => a - b)[Math.floor(RUNS / 2)] ?? 0
}

async function phoneOf(place: Place, phone: string): Promise<Page> {
  const context = await place.phone({ located: true })
  await context.addInitScript({
    path: fileURLToPath(new URL('./tools/watchConversations.js', import.meta.url)),
  })
  const page = await place.start(context)
  await logIn(page, phone)
  return page
}

function strangers(world: World, count: number): number[] {
  return Array.from({ length: count }, (_, i) => {
    const make = (id: number) => ({ ...blankPerson(id, null, world.now()), nickname: `新朋友${i}` })
    return world.addPerson(make).id
  })
}
