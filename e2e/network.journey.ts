import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, openTab, Place, readsToast } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('a dead line is replaced, and what failed comes by itself', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000002')
  // Once the unread messages are counted, the start has asked for all that it needs.
  await page.getByRole('navigation').getByText(/^\d+$/).waitFor()
  place.service.faults.downLines.add(1)
  await openTab(page, '我的')
  await page.getByText('陈屿').waitFor()
  place.service.faults.downLines.clear()
  expect(await page.getByText('网络连接失败').count()).toBe(0)
  expect(place.errors).toEqual([])
})

test('a first start finds the line that works', async () => {
  place.service.faults.downLines.add(1)
  const phone = await place.phone({ located: true })
  const found = phone.waitForEvent('response', (answer) => answer.url().includes('/line2/api/'))
  const page = await place.start(phone)
  await found
  await logIn(page, '13800000002')
  await openTab(page, '我的')
  await page.getByText('陈屿').waitFor()
  place.service.faults.downLines.clear()
  expect(place.errors).toEqual([])
})

test('with a full disk one can log in, and reads that neither the login nor new messages will last', async () => {
  const phone = await place.phone({ located: true })
  const page = await phone.newPage()
  const devTools = await phone.newCDPSession(page)
  const origin = new URL(place.service.url).origin
  await devTools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 })
  await page.goto(place.service.url)
  await page.getByRole('button', { name: '同意', exact: true }).click()
  const isTold = page.getByText('手机空间已满，无法保存新消息').waitFor()
  await readsToast(page, '当前浏览器无法保存登录状态', logIn(page, '13800000003'))
  await isTold
  await openTab(page, '我的')
  await page.getByText('苏晚晴').waitFor()
})
