import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('what a login loses on the way comes later: code, messages, the online mark, the top of the home page', async () => {
  const person = place.service.world.personByPhone('13800000002') ?? expect.fail()
  person.online = false
  const phone = await place.phone({ located: true })
  const asked = new Map<string, number>()
  await phone.route(/\/js\/(start|createBrowserImEngine)/, (route) => {
    const file = route.request().url()
    const times = (asked.get(file) ?? 0) + 1
    asked.set(file, times)
    // The browser looks ahead with the first request, and loads with the second.
    return times <= 2 ? route.abort() : route.continue()
  })
  for (const path of ['user/app/online', 'user/app/findNews']) {
    place.service.faults.next(path, { broken: 'lost' })
  }
  place.service.faults.next('social/friend/home/info', { broken: 'status' })

  const page = await place.start(phone)
  await logIn(page, '13800000002')
  const unread = page.getByRole('navigation').getByText(/^\d+$/)
  await unread.waitFor()
  await openTab(page, '交友')
  await page.getByRole('button', { name: 'AI伙伴' }).waitFor()
  await expect.poll(() => person.online).toBe(true)
  expect(asked.size).toBeGreaterThan(2)
  expect(place.errors).toEqual([])
})
