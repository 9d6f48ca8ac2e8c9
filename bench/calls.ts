import { fileURLToPath } from 'node:url'
import type { BrowserContext, Page } from 'playwright-core'
import { logIn, Place } from '../e2e/Place'
import { launchBrowser } from '../scripts/browser.mjs'
import { ongoingCalls } from '../service/features/calls/OngoingCalls'
import { orderedPerson } from '../service/orderedPerson'
import type { Person } from '../service/people/Person'
import type { Figure } from './tools/Figure'
import { inTurns } from './tools/inTurns'
import { memoryOf } from './tools/memoryOf'

declare global {
  interface Window {
    countLiving(): Record<string, number>
    timeToPicture(button: HTMLElement): Promise<number>
    bareCall(address: string, takes: boolean): Promise<number>
    endBareCall(): void
  }
}

const ROUNDS = 7
/** How long a call rings: nobody takes a call at the moment when it comes. */
const RINGING_MS = 1500
const CALLS = 50

/** Measures calls in the built app: how soon the two see each other, and what many calls leave behind. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  // Two phones have a graphics card each; two browsers are like that, even where the processor draws for them.
  const second = await launchBrowser()
  try {
    const { people, ledger } = place.service.world
    for (const { id } of people.values()) ledger.add(id, '充值', { coins: 100_000 })
    const him = await phoneOf(place, await second.newContext(), '13800000002')
    // The page has fewer dots, since drawing them without a graphics card isn't what is measured.
    const her = await phoneOf(
      place,
      await place.phone({ deviceScaleFactor: 1, located: true }),
      '13800000001',
    )
    const sooner = await firstPicture(place, him, her)
    await him.close()
    return [sooner, ...(await manyCalls(place, her))]
  } finally {
    await second.close()
    await place.close()
  }
}

async function phoneOf(place: Place, phone: BrowserContext, number: string): Promise<Page> {
  for (const script of ['watchCalls', 'bareCall']) {
    await phone.addInitScript({ path: fileURLToPath(new URL(`./tools/${script}.js`, import.meta.url)) })
  }
  const page = await place.start(phone)
  await page.setViewportSize({ width: 390, height: 844 })
  await logIn(page, number)
  await page.getByRole('navigation').first().waitFor()
  return page
}

/** Lets the camera show the user unchanged: the work of beauty without a graphics card isn't what is measured. */
async function turnBeautyOff(page: Page, url: string): Promise<void> {
  await page.goto(`${url}beauty-preview`)
  for (const effect of ['美白', '磨皮']) {
    await page.getByRole('button', { name: effect }).click()
    await page.getByRole('slider', { name: effect }).fill('0')
  }
  await page.goto(url)
}

/**
 * Measures the time from the tap on accept to the other's picture, as a multiple of what a bare connection between the
 * same windows takes.
 */
async function firstPicture(place: Place, him: Page, her: Page): Promise<Figure> {
  const { world, url } = place.service
  const [one, other] = [orderedPerson(world, '13800000003'), orderedPerson(world, '13800000004')]
  for (const page of [him, her]) await turnBeautyOff(page, url)
  await him.goto(`${url}personal-home/${orderedPerson(world, '13800000001').id}`)
  const times = await inTurns(ROUNDS, {
    async call() {
      await him.getByRole('button', { name: '视频通话' }).click()
      await him.getByRole('dialog').getByRole('button', { name: '视频通话' }).click()
      const accept = her.getByRole('button', { name: '接听' })
      await accept.waitFor()
      await her.waitForTimeout(RINGING_MS)
      const time = await accept.evaluate((button) => window.timeToPicture(button as HTMLElement))
      await him.getByRole('button', { name: '挂断' }).click()
      await him.getByRole('button', { name: '确定' }).click()
      await Promise.all([callIsOver(him), callIsOver(her)])
      return time
    },
    async bare() {
      const call = ongoingCalls(world).ring(one, other, true)
      ongoingCalls(world).accept(call)
      const lineOf = ({ id }: Person) =>
        `${url.replace('http', 'ws')}ws/call?token=${call.tokens.get(id)}&session=${id}`
      await him.evaluate((address) => window.bareCall(address, false), lineOf(one))
      const time = await her.evaluate((address) => window.bareCall(address, true), lineOf(other))
      await Promise.all([him, her].map((page) => page.evaluate(() => window.endBareCall())))
      ongoingCalls(world).end(call, 'finished', one)
      return time
    },
  })
  return {
    name: "From the tap on accept to the other's first picture, against a bare connection",
    value: times.call / times.bare,
    unit: 'times as long',
    // The app also asks whether it may use the devices, has the call accepted, and draws a page.
    limit: 2,
  }
}

const callIsOver = (page: Page) => page.waitForURL(({ pathname }) => pathname !== '/phone-call')

/** Measures what many calls from somebody who lives in the service leave behind. */
async function manyCalls(place: Place, page: Page): Promise<Figure[]> {
  const { world } = place.service
  const [friend, user] = [orderedPerson(world, '云上的日子'), orderedPerson(world, '13800000001')]
  const talk = async (times: number) => {
    for (let time = 0; time < times; time++) {
      const call = ongoingCalls(world).ring(friend, user, time % 2 === 0)
      // The page of the call before, which still fades away, has such a button, too.
      await page.getByRole('alertdialog').getByRole('button', { name: '接听' }).click()
      await page.getByText('通话时长').waitFor()
      ongoingCalls(world).end(call, 'finished', friend)
      await callIsOver(page)
    }
    await page.waitForTimeout(3000)
    const living = await page.evaluate(() => window.countLiving())
    return { ...(await memoryOf(page)), living, workers: page.workers().length }
  }
  const before = await talk(10)
  const after = await talk(CALLS)
  const kinds = ['tracks', 'connections', 'sounds', 'wake locks', 'timers']
  const left = kinds.map((kind) => (after.living[kind] ?? 0) - (before.living[kind] ?? 0))
  return [
    {
      name: `What ${CALLS} calls leave alive: ${kinds.join(', ')}, workers`,
      value: Math.max(after.workers - before.workers, ...left),
      unit: 'things',
      limit: 0,
    },
    {
      name: 'Listeners that they leave behind',
      value: after.listeners - before.listeners,
      unit: 'listeners',
      limit: 0,
    },
    {
      name: 'Memory that they leave behind',
      value: (after.heap - before.heap) / 2 ** 20,
      unit: 'MB',
      limit: 1,
    },
  ]
}
