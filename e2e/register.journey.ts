import type { BrowserContext, Page } from 'playwright-core'
import sharp from 'sharp'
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

/** A long picture, red at the left and blue at the right, from a camera that was held on its side. */
async function turnedPhoto(): Promise<Buffer> {
  const left = await sharp({ create: { width: 2000, height: 700, channels: 3, background: '#f00' } })
    .extend({ right: 2000, background: '#00f' })
    .png()
    .toBuffer()
  return sharp(left).rotate(270).withMetadata({ orientation: 6 }).jpeg().toBuffer()
}

/** Lets a phone read pictures as Safari does before 17.2: it refuses a value, and leaves photos on their side. */
const readAsOldSafari = (phone: BrowserContext) =>
  phone.addInitScript(() => {
    const read = createImageBitmap
    window.createImageBitmap = async (source: ImageBitmapSource, options?: unknown) => {
      if (JSON.stringify(options)?.includes('from-image')) throw new TypeError('No ImageOrientation')
      if (!(source instanceof Blob)) return read(source)
      const bytes = new Uint8Array(await source.arrayBuffer())
      bytes[new TextDecoder('latin1').decode(bytes).indexOf('Exif')] = 0
      return read(new Blob([bytes]))
    }
  })

test.each([
  { edition: 'common', number: '13912345678', woman: '女生', submit: '开始交友', isOldSafari: true },
  { edition: 'nolo', number: '13912345670', woman: '女', submit: '完成', isOldSafari: false },
])('a new user fills in the profile with a portrait, and is found under it: $edition', async (names) => {
  const phone = await place.phone({ located: true })
  if (names.isOldSafari) await readAsOldSafari(phone)
  const page = await place.start(phone, `?edition=${names.edition}`)
  await logIn(page, names.number)
  await page.getByText(names.woman, { exact: true }).click()
  await hasNickname(page)

  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '选择头像' }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles({ name: 'me.jpg', mimeType: 'image/jpeg', buffer: await turnedPhoto() })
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
  const portrait = sharp(place.service.world.objects.get(person?.headPic ?? '')?.bytes)
  const { data, info } = await portrait.raw().toBuffer({ resolveWithObject: true })
  expect(info).toMatchObject({ width: 500, height: 500 })
  const middle = info.width * info.channels * 250
  const colours = [data[middle], data[middle + info.width * info.channels - 1]]
  expect(colours).toEqual([expect.closeTo(255, -1), expect.closeTo(255, -1)])
  expect(place.errors).toEqual([])
})
