import { afterAll, beforeAll, expect, test } from 'vitest'
import { accept, callPhone, isAlone, placeCall, sees } from './callPhones'
import { openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('all windows of an account ring; one takes the call, or one remembers it', async () => {
  const [anna, ben] = await Promise.all([callPhone(place, '13800000001'), callPhone(place, '13800000002')])
  const { world, url } = place.service
  const annaId = world.personByPhone('13800000001')?.id ?? 0
  const second = await anna.context().newPage()
  await second.goto(url)
  // The second window rings only once it is connected.
  const isConnected = () => {
    world.im.push(annaId, 'CommonToastMsg', { content: '欢迎回来' })
    return second.getByText('欢迎回来').isVisible()
  }
  await expect.poll(isConnected).toBe(true)

  await placeCall(place, ben, annaId)
  await accept(anna).waitFor()
  await accept(second).click()
  await accept(anna).waitFor({ state: 'detached' })
  await Promise.all([sees(second), sees(ben)])
  await ben.getByRole('button', { name: '挂断' }).click()
  await ben.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await Promise.all([second, ben].map(isAlone))

  await placeCall(place, ben, annaId)
  await Promise.all([anna, second].map((page) => accept(page).waitFor()))
  await ben.getByRole('button', { name: '挂断' }).click()
  await Promise.all([anna, second].map((page) => accept(page).waitFor({ state: 'detached' })))
  // Dialogs may lie over the chat.
  await openTab(anna, '消息')
  const benId = world.personByPhone('13800000002')?.id
  await anna.locator(`[data-conversation="${benId}"]`).getByRole('button').last().press('Enter')
  const records = anna.locator('[role="log"]').getByText(/视频时长|对方已取消/)
  await records.filter({ hasText: '对方已取消' }).waitFor()
  expect(await records.count()).toBe(2)
  expect(place.errors).toEqual([])
})
