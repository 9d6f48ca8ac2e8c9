import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

/** Waits until the app has proposed a nickname. */
const hasNickname = (page: Page) =>
  expect.poll(() => page.getByLabel('昵称', { exact: true }).inputValue()).not.toBe('')

test('somebody whose session ends while they register reads why, and may log in again', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13912345679')
  await hasNickname(page)
  place.service.faults.next('user/acct/data/initInfo', { code: 500, message: '登录已过期，请重新登录' })
  await page.getByRole('button', { name: '开始交友' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('登录已过期，请重新登录').waitFor()
  await logIn(page, '13912345679')
  await page.getByText('完善资料').waitFor()
  expect(place.errors).toEqual([])
})

test.each([
  { edition: 'common', number: '13912345678', woman: '女生', submit: '开始交友' },
  { edition: 'nolo', number: '13912345670', woman: '女', submit: '完成' },
])('a new user fills in the profile with a portrait, and is found under it: $edition', async (names) => {
  const page = await place.start(await place.phone({ located: true }), `?edition=${names.edition}`)
  const picture = Buffer.from(
    await page.evaluate(async () => {
      const canvas = new OffscreenCanvas(1200, 800)
      canvas.getContext('2d')?.fillRect(300, 100, 600, 600)
      return [...new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())]
    }),
  )
  await logIn(page, names.number)
  await page.getByText(names.woman, { exact: true }).click()
  await hasNickname(page)

  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '选择头像' }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: picture })
  await page.getByRole('banner').getByRole('button', { name: '完成' }).click()
  await page.getByText('裁剪头像').waitFor({ state: 'hidden' })
  // Keys go on from there.
  await page
    .locator(':focus')
    .and(page.getByRole('button', { name: '选择头像' }))
    .waitFor()

  await page.getByLabel('昵称', { exact: true }).fill('夏天的风')
  await page.getByRole('button', { name: names.submit }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await page.getByRole('button', { name: names.submit }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await openTab(page, '我的')
  await page.locator('[data-tab="mine"]').getByText('夏天的风').waitFor()

  const person = place.service.world.personByPhone(names.number)
  expect(person).toMatchObject({ nickname: '夏天的风', sex: 'Female', regComplete: true })
  expect(person?.headPic).toMatch(/^user\/head\/\d+\/\w{16}\.jpg$/)
  expect(place.errors).toEqual([])
})
