import { afterAll, beforeAll, expect, test } from 'vitest'
import { accept, callPhone, isAlone, placeCall, sees } from './callPhones'
import { Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('a line that is gone for some seconds, then for good; a window that is closed', async () => {
  const [anna, ben] = await Promise.all([callPhone(place, '13800000001'), callPhone(place, '13800000002')])
  const annaId = place.service.world.personByPhone('13800000001')?.id ?? 0
  const browser = await ben.context().newCDPSession(ben)
  const setLine = (on: boolean) =>
    browser.send('Network.emulateNetworkConditions', {
      offline: !on,
      // Without a latency the browser's setting doesn't touch the connection between the phones.
      latency: 1,
      downloadThroughput: -1,
      uploadThroughput: -1,
      packetLoss: on ? 0 : 100,
    })
  await browser.send('Network.enable')
  await setLine(true)

  await placeCall(place, ben, annaId)
  await accept(anna).click()
  const pages = [anna, ben]
  await Promise.all(pages.map((page) => sees(page)))
  await setLine(false)
  await Promise.all(pages.map((page) => sees(page, false)))
  await setLine(true)
  await Promise.all(pages.map((page) => sees(page)))

  await Promise.all([...pages.map((page) => page.getByText('通话已结束').waitFor()), setLine(false)])
  await Promise.all(pages.map(isAlone))

  await setLine(true)
  await placeCall(place, ben, annaId)
  await accept(anna).click()
  await sees(anna)
  // A user who closes the app in a call has hung up.
  await Promise.all([anna.getByText('对方已挂断，通话结束').waitFor(), ben.close()])
  await isAlone(anna)
  expect(place.errors).toEqual([])
})
