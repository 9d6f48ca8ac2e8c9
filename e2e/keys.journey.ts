import type { Locator } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

/** The id of a woman whose home page begins with a film. */
const FRIEND = 10_040

const hasFocus = (wanted: Locator) => wanted.evaluate((element) => element === document.activeElement)

/** Presses Tab until the element has the focus, and waits until it can be seen. */
async function reach(wanted: Locator): Promise<void> {
  await wanted.waitFor({ state: 'attached' })
  for (let presses = 0; !(await hasFocus(wanted)); presses++) {
    if (presses === 100) expect.fail(`Tab does not lead to ${wanted}`)
    await wanted.page().keyboard.press('Tab')
  }
  await expect.poll(() => wanted.boundingBox().then((box) => box && box.x >= 0 && box.x < 390)).toBe(true)
}

test('keys reach every advert, photo and gift, copy a text, record a voice message and change settings', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000003')
  await openTab(page, '我的')
  await reach(page.getByRole('button', { name: '姻缘测算' }).last())

  await page.goto(`${place.service.url}personal-home/${FRIEND}`)
  // The browser scrolls to what a screen reader has reached.
  await page.getByRole('button', { name: '照片7' }).evaluate((photo) => photo.scrollIntoView())
  await page.getByText('8/8').waitFor()
  await reach(page.getByRole('button', { name: '照片2' }))
  await page.getByText('3/8').waitFor()

  const me = place.service.world.personByPhone('13800000003') ?? expect.fail()
  place.service.world.im.send({ from: FRIEND, to: me.id, content: '周末有个市集' })
  await page.goto(`${place.service.url}chat/${FRIEND}`)
  const chat = page.getByRole('log')
  const message = chat.locator('[tabindex]', { hasText: '周末有个市集' })
  await reach(message)
  await page.keyboard.press('Enter')
  await expect.poll(() => hasFocus(page.getByRole('button', { name: '复制' }))).toBe(true)
  await page.keyboard.press('Enter')
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe('周末有个市集')
  await expect.poll(() => hasFocus(message)).toBe(true)

  await reach(page.getByRole('button', { name: '送礼物' }))
  await page.keyboard.press('Enter')
  await reach(page.getByRole('button', { name: '鲸背小岛' }))
  await page.keyboard.press('Escape')

  await reach(page.getByRole('button', { name: '语音', exact: true }))
  await page.keyboard.press('Enter')
  await reach(page.getByRole('button', { name: '按住 说话' }))
  await page.keyboard.down(' ')
  await page.getByText('按返回键，取消发送').waitFor()
  await page.waitForTimeout(1500)
  await page.keyboard.up(' ')
  await chat.getByRole('button', { name: /^语音/ }).waitFor()

  await page.goto(`${place.service.url}fee-settings`)
  const answers = page.getByRole('switch', { name: '视频接听' })
  await reach(answers)
  await page.keyboard.press('Enter')
  await page.getByRole('switch', { name: '视频接听', checked: false }).waitFor()
  expect(await hasFocus(answers)).toBe(true)
  expect(place.errors).toEqual([])
})
