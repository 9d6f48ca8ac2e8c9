import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { registerFeatures } from '~/app/features'
import { allPages } from '~/navigation/pages'
import { accessFaults } from './accessFaults'
import { logIn, Place } from './Place'

/** They take turns through the pages. */
const WINDOWS = 3

let place: Place
beforeAll(async () => {
  registerFeatures()
  place = await Place.open()
})
afterAll(() => place?.close())

test('every page opens, and can be used without seeing it', async () => {
  const phone = await place.phone({ located: true })
  const first = await place.start(phone)
  await logIn(first, '13800000002')
  await first.getByRole('navigation').waitFor()

  const person = place.service.world.personByPhone('13800000001')?.id
  const paths = allPages().map(({ path }) => path.replace(/:\w+/, String(person)))
  const faults: string[] = []
  const visit = async (page: Page) => {
    for (let path = paths.pop(); path; path = paths.pop()) {
      await page.goto(new URL(path, place.service.url).href, { waitUntil: 'networkidle' })
      for (const fault of await accessFaults(page)) faults.push(`${path}: ${fault}`)
    }
  }
  const others = await Promise.all(Array.from({ length: WINDOWS - 1 }, () => place.open(phone)))
  await Promise.all([first, ...others].map(visit))
  expect(faults).toEqual([])
  expect(place.errors).toEqual([])
})
