import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { ongoingTalks } from '../service/features/companionCalls/OngoingTalks'
import { orderedPerson } from '../service/orderedPerson'
import { accessFaults } from './accessFaults'
import { callPhone, hears, isAlone, pauseAll, playsAll } from './callPhones'
import { isInSight, PHONE_SCREEN, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('a companion listens, answers aloud, falls silent when it is interrupted, and the chat remembers the call', async () => {
  const { world, url } = place.service
  const page = await callPhone(place, '13800000002')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const prices = page.getByRole('dialog', { name: '通话价格' })
  await page.goto(`${url}chat/${orderedPerson(world, '星野').id}`)
  await button('通话').click()
  await prices.getByText(/金币\/分钟/).waitFor()
  expect(await accessFaults(page)).toEqual([])
  await prices.getByRole('button', { name: /语音通话/ }).click()

  const listening = page.getByText('倾听中')
  await listening.waitFor()
  // On a phone on its side nothing lies on the companion's face.
  await page.setViewportSize({ width: PHONE_SCREEN.height, height: PHONE_SCREEN.width })
  const face = page.locator('[data-page="/ai-audio-call"] img[src*="/head"]')
  await expect.poll(async () => (await isInSight(face)) && listening.isVisible()).toBe(true)
  await page.setViewportSize(PHONE_SCREEN)
  const ongoing = () => ongoingTalks(world).of(orderedPerson(world, '13800000002')) ?? expect.fail()
  // The answer is so long that there is time to interrupt it.
  vi.spyOn(ongoing().talk, 'answerTo').mockReturnValue('让我好好想一想。'.repeat(20))
  // The phone pauses the answer while it still loads, and again while it is heard.
  const paused = page.waitForRequest('**/speech/**').then(() => pauseAll(page))
  await page.route('**/speech/**', async (route) => {
    await paused
    await route.continue()
  })
  // The pretended microphone beeps each second. Without its sound the user falls silent.
  await page.evaluate(() => {
    for (const track of window.tracks) track.enabled = false
  })
  await button('点击打断').waitFor()
  const touch = () => page.getByRole('heading', { name: '星野' }).click()
  await paused
  await touch()
  await hears(page)
  await pauseAll(page)
  await touch()
  await playsAll(page)
  expect(await accessFaults(page)).toEqual([])
  await button('点击打断').click()
  await page.getByText('倾听中').waitFor()
  await page.goBack()
  await page.getByText('倾听中').waitFor()

  await button('挂断').click()
  await button('确定').click()
  await page
    .getByRole('log')
    .getByText(/通话时长 \d\d:\d\d/)
    .waitFor()
  await isAlone(page)

  // A user who closes the app in a call has hung up too.
  await button('通话').click()
  await prices.getByRole('button', { name: /语音通话/ }).click()
  await page.getByText('倾听中').waitFor()
  const call = ongoing()
  await page.close()
  await expect.poll(() => call.endedAt).toBeTruthy()
  expect(place.errors).toEqual([])
})
