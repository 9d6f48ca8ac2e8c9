import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { closeCalendar, logIn, openConversation, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

/** What a screen reader says of the element that has the focus. */
const focused = (page: Page) =>
  expect.poll(() => page.evaluate(() => document.activeElement?.getAttribute('aria-label')))

/** How the browser tells screen readers of each change among the messages; undefined when it does not. */
async function newsOfMessages(page: Page): Promise<unknown[]> {
  const browser = await page.context().newCDPSession(page)
  const { nodes } = await browser.send('Accessibility.getFullAXTree')
  const list = nodes.filter(({ role }) => role?.value === 'log')
  return list.map(({ properties }) => properties?.find(({ name }) => name === 'live')?.value.value)
}

const hears = (page: Page, words: string) => page.getByRole('status').getByText(words).waitFor()

async function send(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: '消息' }).fill(text)
  await page.getByRole('button', { name: '发送', exact: true }).press('Enter')
}

test('somebody with keys and a screen reader finds the way, writes, and hears the answer', async () => {
  const [anna, ben] = await Promise.all([place.loggedIn('13800000001'), place.loggedIn('13800000002')])
  for (const page of [anna, ben])
    await page.getByRole('button', { name: '不同意', exact: true }).press('Enter')

  await anna.getByRole('button', { name: '陈屿的主页' }).press('Enter')
  await focused(anna).toBe('陈屿')
  await anna.keyboard.press('Escape')
  await focused(anna).toBe('陈屿的主页')
  await anna.keyboard.press('Enter')
  await anna.getByRole('button', { name: '聊天', exact: true }).press('Enter')
  await closeCalendar(anna)

  // Ben is on the first page.
  await Promise.all([hears(ben, '林小满：周六去看海吗'), send(anna, '周六去看海吗')])
  // The send button has gone with the text.
  await focused(anna).toBe('消息')
  await openTab(ben, '消息')
  await openConversation(ben, '周六去看海吗')
  await closeCalendar(ben)
  await Promise.all([hears(anna, '陈屿：好呀'), send(ben, '好呀')])
  expect(await newsOfMessages(anna)).toEqual([undefined])
  expect(place.errors).toEqual([])
})

test('somebody who taps and types sees no ring where the focus goes; one who presses Tab does', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000004')
  await openTab(page, '消息')
  await openConversation(page, '许愿池边的猫')
  await closeCalendar(page)
  const field = page.getByRole('textbox', { name: '消息' })
  await field.tap()
  await field.press('a')
  await page.goBack()
  const focused = page.locator(':focus')
  await focused.filter({ hasText: '[草稿]' }).waitFor()
  const outline = () => focused.evaluate((element) => getComputedStyle(element).outlineStyle)
  expect(await outline()).toBe('none')
  await page.keyboard.press('Shift+Tab')
  expect(await outline()).toBe('solid')
})

test('somebody with keys who reads an agreement from a dialog goes on at its link', async () => {
  const page = await place.start(await place.phone())
  await page.getByRole('button', { name: /^手机号?登录$/ }).press('Enter')
  const link = page.getByRole('dialog', { name: '请阅读并同意以下协议' }).getByText('《隐私政策》')
  await link.press('Enter')
  await focused(page).toBe('隐私政策')
  await page.keyboard.press('Escape')
  await expect.poll(() => link.evaluate((element) => element === document.activeElement)).toBe(true)
})
