import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { seededRandom } from '~/platform/fake/faultSchedule'
import { closeCalendar, openConversation, openTab, Place, write } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const MESSAGES = 10
/** A screen on which all messages are in sight: a list has only visible rows in the document. */
const HIGH_SCREEN = { width: 390, height: 1400 }

/** The numbered texts, in the order in which the chat shows them. */
const textsOf = async (page: Page) =>
  (await page.getByRole('log').innerText()).split('\n').filter((line) => line.startsWith('第'))

test('on a slow phone with a bad line no message is lost, doubled or overtaken', async () => {
  const [anna, ben] = await Promise.all([place.loggedIn('13800000001'), place.loggedIn('13800000002')])
  for (const page of [anna, ben]) {
    await page.getByRole('button', { name: '不同意', exact: true }).click()
    await page.setViewportSize(HIGH_SCREEN)
  }
  await anna.getByRole('button', { name: '陈屿的主页' }).click()
  await anna.getByRole('button', { name: '聊天', exact: true }).click()
  await closeCalendar(anna)
  const random = seededRandom(3)
  for (let i = 0; i < 2 * MESSAGES; i++) {
    place.service.faults.next('social/friend/chat/sendMsg', { broken: null, delay: random() * 1500 })
  }
  const phone = anna.context()
  const devTools = await phone.newCDPSession(anna)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  for (let i = 1; i <= MESSAGES; i++) {
    if (i % 5 === 2) await phone.setOffline(true)
    if (i % 5 === 4) await phone.setOffline(false)
    await write(anna, `第${i}句`)
  }
  const sending = anna.getByRole('img', { name: '发送中' })
  const failed = anna.getByRole('button', { name: '发送失败，点击重发' })
  const allAnswered = () => expect.poll(() => sending.count()).toBe(0)
  await allAnswered()
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  while ((await failed.count()) > 0) {
    await failed.first().dblclick()
    await allAnswered()
  }

  const written = await textsOf(anna)
  expect(new Set(written).size).toBe(MESSAGES)
  expect(written).toHaveLength(MESSAGES)
  await openTab(ben, '消息')
  const newest = written.at(-1) ?? ''
  await openConversation(ben, newest)
  await expect.poll(() => textsOf(ben)).toEqual(written)
  await anna.reload()
  await expect.poll(() => textsOf(anna)).toEqual(written)
  expect(await failed.count()).toBe(0)
  expect(place.errors).toEqual([])
})
