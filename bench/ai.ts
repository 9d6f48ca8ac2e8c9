import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright-core'
import { logIn, Place } from '../e2e/Place'
import { orderedPerson } from '../service/orderedPerson'
import type { Figure } from './tools/Figure'
import { median } from './tools/inTurns'

declare global {
  interface Window {
    sentAfter: number[]
    beQuiet(): void
    countPlayers(): number
  }
}

const SENTENCES = 7
const HOUR_MS = 3_600_000
/** How far the page's clock runs before the service is heard again: a call whose line is silent for longer ends. */
const STEP_MS = 4000
const NUMBER = '13800000002'

/** Measures calls with a companion in the built app. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const { world } = place.service
    world.ledger.add(orderedPerson(world, NUMBER).id, '充值', { coins: 100_000 })
    return [await timeToUpload(place), await leftAfterAnHour(place)]
  } finally {
    await place.close()
  }
}

async function phoneOf(place: Place, hasFastClock = false): Promise<Page> {
  const phone = await place.phone({ deviceScaleFactor: 1, located: true })
  if (hasFastClock) await phone.clock.install()
  for (const script of ['watchCalls', 'watchTalk']) {
    await phone.addInitScript({ path: fileURLToPath(new URL(`./tools/${script}.js`, import.meta.url)) })
  }
  const page = await place.start(phone)
  await logIn(page, NUMBER)
  await page.getByRole('navigation').first().waitFor()
  await page.goto(`${place.service.url}chat/${orderedPerson(place.service.world, '小暖').id}`)
  return page
}

async function call(page: Page): Promise<void> {
  await page.getByRole('button', { name: '通话', exact: true }).click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /语音通话/ })
    .click()
  await page.waitForURL(/ai-audio-call/)
}

async function hangUp(page: Page): Promise<void> {
  await page.getByRole('button', { name: '挂断' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.waitForURL(/chat/)
}

/** Measures how soon a recording leaves after the end of the user's turn, which is a silence of a second and a half. */
async function timeToUpload(place: Place): Promise<Figure> {
  const page = await phoneOf(place)
  await call(page)
  for (let sentence = 0; sentence < SENTENCES; sentence++) {
    await page.getByText('倾听中').waitFor()
    await page.evaluate(() => window.beQuiet())
    await page.getByRole('button', { name: '点击打断' }).click()
  }
  await hangUp(page)
  const times = await page.evaluate(() => window.sentAfter)
  if (process.env.TIMES) console.log(times)
  await page.context().close()
  return {
    name: 'From the end of what the user says to its upload',
    value: median(times),
    unit: 'ms',
    limit: 100,
  }
}

/** Counts what an hour's call leaves behind. The page's clock runs ahead, so that the hour passes within seconds. */
async function leftAfterAnHour(place: Place): Promise<Figure> {
  const page = await phoneOf(place, true)
  const count = async () => {
    await page.waitForTimeout(3000)
    const living = await page.evaluate(() => ({ ...window.countLiving(), players: window.countPlayers() }))
    return { ...living, files: await filesOf(page) } as Record<string, number>
  }
  await call(page)
  await hangUp(page)
  const before = await count()
  await call(page)
  for (let ms = 0; ms < HOUR_MS; ms += STEP_MS) {
    await page.clock.runFor(STEP_MS)
    await page.evaluate(() => fetch('/config.json'))
  }
  await page.getByText(/^6\d:\d\d$/).waitFor()
  await hangUp(page)
  const after = await count()
  if (process.env.TIMES) console.log(before, after)
  const kinds = ['tracks', 'sounds', 'wake locks', 'players', 'timers', 'files']
  return {
    name: `What a call of an hour leaves: ${kinds.join(', ')}`,
    value: Math.max(...kinds.map((kind) => (after[kind] ?? 0) - (before[kind] ?? 0))),
    unit: 'things',
    limit: 0,
  }
}

/** Counts the files that the page still holds after the browser has cleaned up. */
async function filesOf(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('HeapProfiler.collectGarbage')
  const { result } = await session.send('Runtime.evaluate', { expression: 'Blob.prototype' })
  const { objects } = await session.send('Runtime.queryObjects', { prototypeObjectId: result.objectId ?? '' })
  const counted = await session.send('Runtime.callFunctionOn', {
    objectId: objects.objectId,
    functionDeclaration: 'function () { return this.length }',
    returnByValue: true,
  })
  await session.detach()
  return counted.result.value
}
