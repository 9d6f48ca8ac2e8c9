import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { callPage, callPhone, sees } from './callPhones'
import { Place } from './Place'

let place: Place
let her: Page
let him: Page
let third: Page

beforeAll(async () => {
  place = await Place.open()
  const { world, url } = place.service
  const ids = ['13800000001', '13800000002', '13800000004'].map(
    (phone) => world.personByPhone(phone)?.id ?? 0,
  )
  for (const id of ids) world.ledger.add(id, '充值', { coins: 5000 })
  // Each stands on the page of the one whom he calls.
  const phone = async (number: string, friend = 0) => {
    const page = await callPhone(place, number)
    await page.goto(`${url}personal-home/${friend}`)
    return page
  }
  const [herId, hisId] = ids
  her = await phone('13800000001', hisId)
  him = await phone('13800000002', herId)
  third = await phone('13800000004', herId)
})
afterAll(() => place?.close())

/** Up to the last tap, which begins the call. */
async function readPrices(page: Page): Promise<() => Promise<void>> {
  await page.getByRole('button', { name: '视频通话' }).click()
  const option = page.getByRole('dialog', { name: '通话价格' }).getByRole('button', { name: /视频通话/ })
  await option.waitFor()
  // Not like a finger, which waits until the sheet stands still.
  return () => option.evaluate((button) => (button as HTMLElement).click())
}
const call = async (page: Page) => (await readPrices(page))()
const invitation = (page: Page) => page.getByRole('alertdialog')
const take = (page: Page) => invitation(page).getByRole('button', { name: '接听' }).click()
const readBusy = (page: Page) => page.getByText('对方忙').first().waitFor()
const isFree = async (page: Page) => {
  await invitation(page).waitFor({ state: 'detached' })
  await callPage(page).waitFor({ state: 'detached' })
}

test('two who call each other in the same moment are both busy', async () => {
  const calls = await Promise.all([readPrices(him), readPrices(her)])
  await Promise.all(calls.map((call) => call()))
  await Promise.all([readBusy(him), readBusy(her)])
  await Promise.all([isFree(him), isFree(her)])
})

test('all windows of an account ring, and one takes the call; a third caller is told that she is busy', async () => {
  const second = await her.context().newPage()
  await second.goto(place.service.url)
  await call(him)
  await invitation(her).waitFor()
  await take(second)
  await invitation(her).waitFor({ state: 'detached' })
  await sees(him)
  await call(third)
  await readBusy(third)
  await sees(second)

  // The window is closed in the middle of the call.
  await second.close()
  await isFree(him)
})

test('who gives up while the other accepts leaves both free', async () => {
  await call(him)
  await invitation(her).waitFor()
  await Promise.all([take(her).catch(() => {}), him.getByRole('button', { name: '挂断' }).click()])
  // It may have been accepted first: then he is asked whether he wants to hang up.
  const sure = him.getByRole('dialog').getByRole('button', { name: '确定' })
  await sure
    .or(him.getByRole('button', { name: '视频通话' }))
    .first()
    .waitFor()
  if (await sure.isVisible()) await sure.click()
  await Promise.all([isFree(him), isFree(her)])
})

test('who logs out leaves the call', async () => {
  await call(him)
  await take(her)
  await sees(him)
  await her.getByRole('button', { name: '最小化' }).click()
  await her.goto(`${place.service.url}settings`)
  await isFree(him)
  expect(place.errors).toEqual([])
})
