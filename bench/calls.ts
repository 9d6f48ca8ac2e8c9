import type { Page } from 'playwright-core'
import { logIn, Place } from '../e2e/Place'
import { ongoingCalls } from '../service/features/calls/OngoingCalls'
import type { Figure } from './tools/Figure'

declare global {
  interface Window {
    countLiving(): Record<string, number>
    timeToPicture(button: HTMLElement): Promise<number>
    bareCall(address: string, takes: boolean): Promise<number>
    endBareCall(): void
  }
}

const ROUNDS = 7
/** Nobody takes a call in the moment when it comes. */
const RINGING_MS = 1500

/** Calls between two windows of the built app. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const [him, her] = await Promise.all([phoneOf(place, '13800000002'), phoneOf(place, '13800000001')])
    return [await firstPicture(place, him, her)]
  } finally {
    await place.close()
  }
}

async function phoneOf(place: Place, number: string): Promise<Page> {
  // Fewer dots: drawing them without a graphics card is not what is measured.
  const phone = await place.phone({ deviceScaleFactor: 1, located: true })
  for (const script of ['watchCalls', 'bareCall']) {
    await phone.addInitScript({ path: new URL(`./tools/${script}.js`, import.meta.url).pathname })
  }
  const page = await place.start(phone)
  await logIn(page, number)
  await page.getByRole('navigation').first().waitFor()
  return page
}

/** From the tap on accept to the other's picture, beside the least that the same two windows need for one. */
async function firstPicture(place: Place, him: Page, her: Page): Promise<Figure> {
  const { world, url } = place.service
  const [his, hers] = ['13800000003', '13800000004'].map((number) => world.personByPhone(number))
  const me = world.personByPhone('13800000001')
  if (!his || !hers || !me) throw new Error('Somebody is missing')
  for (const person of world.people.values()) world.ledger.add(person.id, '充值', { coins: 10_000 })
  await him.goto(`${url}personal-home/${me.id}`)

  const measures = {
    async call() {
      await him.getByRole('button', { name: '视频通话' }).click()
      await him.getByRole('dialog').getByRole('button', { name: '视频通话' }).click()
      const accept = her.getByRole('button', { name: '接听' })
      await accept.waitFor()
      await her.waitForTimeout(RINGING_MS)
      const time = await accept.evaluate((button) => window.timeToPicture(button as HTMLElement))
      await him.getByRole('button', { name: '挂断' }).click()
      await him.getByRole('button', { name: '确定' }).click()
      await Promise.all(
        [him, her].map((page) => page.waitForURL((address) => !address.pathname.includes('call'))),
      )
      return time
    },
    async bare() {
      const call = ongoingCalls(world).ring(his, hers, true)
      const [one, other] = [his, hers].map(
        ({ id }) => `${url.replace('http', 'ws')}ws/call?token=${call.tokens.get(id)}&session=${id}`,
      ) as [string, string]
      await him.evaluate((address) => window.bareCall(address, false), one)
      const time = await her.evaluate((address) => window.bareCall(address, true), other)
      await Promise.all([him, her].map((page) => page.evaluate(() => window.endBareCall())))
      ongoingCalls(world).end(call, 'cancelled', his)
      return time
    },
  }
  const times = { call: [] as number[], bare: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    for (const name of ['call', 'bare'] as const) times[name].push(await measures[name]())
  }
  if (process.env.TIMES) console.log(times)
  return {
    // Other programs slow the drawing of the page more than the bare connection: the calmest moments are compared.
    name: "From the tap on accept to the other's first picture, against a bare connection",
    value: Math.min(...times.call) / Math.min(...times.bare),
    unit: 'times as long',
    limit: 1.3,
  }
}
