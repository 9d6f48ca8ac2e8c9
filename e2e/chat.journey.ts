import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

async function send(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: '消息' }).fill(text)
  await page.getByRole('button', { name: '发送', exact: true }).click()
}

test('two people find each other, chat, lose the network and lose no message', async () => {
  const [anna, ben] = await Promise.all([place.loggedIn('13800000001'), place.loggedIn('13800000002')])
  await ben.getByRole('button', { name: '不同意', exact: true }).click()
  await anna.getByRole('button', { name: '不同意', exact: true }).click()

  await anna.getByRole('button', { name: '陈屿的主页' }).click()
  await anna.getByRole('button', { name: '聊天', exact: true }).click()
  await send(anna, '一起去看海吗')

  await openTab(ben, '消息')
  await ben.getByText('一起去看海吗').last().click()
  await send(ben, '好呀，周六见')
  await anna.getByText('好呀，周六见').waitFor()

  await ben.context().setOffline(true)
  await send(anna, '记得带伞')
  await send(anna, '还有防晒霜')
  await ben.context().setOffline(false)
  const chat = ben.getByRole('log')
  await chat.getByText('还有防晒霜').waitFor()
  expect(await chat.getByText('记得带伞').count()).toBe(1)
  expect(place.errors).toEqual([])
})
