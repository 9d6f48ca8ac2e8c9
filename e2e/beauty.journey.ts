import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accessFaults } from './accessFaults'
import { accept, callPhone, placeCall, sees } from './callPhones'
import { openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('whitening shows in the mirror and to the other side, and a look at the mirror leaves a call alone', async () => {
  const [anna, ben] = await Promise.all([callPhone(place, '13800000001'), callPhone(place, '13800000002')])

  await openMirror(ben)
  const whiten = (value: string) => ben.getByRole('slider', { name: '美白' }).fill(value)
  await whiten('0')
  await isWhite(ben, '我的画面', false)
  await whiten('1')
  await isWhite(ben, '我的画面')
  expect(await accessFaults(ben)).toEqual([])

  await placeCall(place, ben, place.service.world.personByPhone('13800000001')?.id ?? 0)
  await accept(anna).click()
  await isWhite(anna, '对方的画面')
  await ben.getByRole('button', { name: '更多' }).click()
  await ben.getByRole('button', { name: '美颜' }).click()
  await whiten('0')
  await isWhite(anna, '对方的画面', false)
  await ben.keyboard.press('Escape')

  await ben.getByRole('button', { name: '最小化' }).click()
  await ben.getByRole('button', { name: '返回', exact: true }).click()
  await Promise.all([ben.getByText('正在通话中，请稍后再试').waitFor(), openMirror(ben)])
  await ben.getByText('账号与安全').waitFor()
  await Promise.all([sees(anna), sees(ben)])
  expect(place.errors).toEqual([])
})

async function openMirror(page: Page): Promise<void> {
  await openTab(page, '我的')
  await page.getByText('设置', { exact: true }).click()
  await page.getByText('美颜设置').click()
}

/**
 * Waits until the picture is mixed with white, or, with `wanted` false, until it is pure. The pretended camera shows a
 * green without any red.
 */
async function isWhite(page: Page, label: string, wanted = true): Promise<void> {
  const seen = await page.waitForFunction(
    ({ label, wanted }) => {
      const place = document.querySelector(`[aria-label="${label}"]`)
      const video = place instanceof HTMLVideoElement ? place : place?.querySelector('video')
      const context = new OffscreenCanvas(1, 1).getContext('2d')
      if (!video?.videoWidth || !context) return false
      context.drawImage(video, 0, 0, 8, 8, 0, 0, 1, 1)
      const [red = 0, green = 0] = context.getImageData(0, 0, 1, 1).data
      return green > 90 && (wanted ? red > 22 : red < 12)
    },
    { label, wanted },
    { polling: 100 },
  )
  await seen.dispose()
}
