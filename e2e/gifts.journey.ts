import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { openConversation, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const [ANNA, BEN, FRIEND] = [10_903, 10_902, 10_002]
const write = (from: number, to: number, content: string) =>
  place.service.world.im.send({ from, to, content })

async function openChat(page: Page, words: string): Promise<void> {
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  await openTab(page, '消息')
  await openConversation(page, words)
  await page.getByRole('log').getByText(words).waitFor()
}

test('a gift arrives with its effect, and its coins bring another one back to its giver alone', async () => {
  write(ANNA, BEN, '今天的海很好看')
  write(BEN, ANNA, '拍给我看看')
  const [anna, ben] = await Promise.all([place.loggedIn('13800000003'), place.loggedIn('13800000002')])
  await openChat(ben, '今天的海很好看')
  await openChat(anna, '拍给我看看')

  await ben.getByRole('button', { name: '送礼物' }).click()
  await ben.getByRole('button', { name: '玫瑰' }).click()
  await ben.getByRole('button', { name: '赠送' }).click()
  for (const [page, words] of [
    [ben, '送出礼物'],
    [anna, '收到礼物'],
  ] as const) {
    await page.locator('[data-effect] canvas').waitFor()
    await page.getByRole('log').getByText(words).waitFor()
  }
  await ben.getByText('290', { exact: true }).waitFor()
  await ben.goBack()

  // Ben has gone from Anna's page to another chat when Anna's gift comes, with coins on top.
  await ben.getByRole('button', { name: '查看主页' }).click()
  await ben.getByRole('button', { name: '聊天', exact: true }).waitFor()
  // The notice of a message goes by itself after some seconds, so a missed one is sent again. Below it, unseen, the
  // list of chats has the same words.
  await vi.waitFor(async () => {
    write(FRIEND, BEN, '在忙吗？')
    const notice = ben.getByRole('button', { name: '在忙吗？' })
    await notice.click({ timeout: 5000, trial: true })
    // It leaves the page's own buttons free.
    await ben.getByRole('button', { name: '返回' }).last().click({ timeout: 1000, trial: true })
    await notice.click({ timeout: 5000 })
  }, 45_000)
  await ben.getByRole('log').getByText('在忙吗？').last().waitFor()
  const order = { gift: '奶茶', from: ANNA, to: BEN, rebate: true }
  await fetch(`${place.service.url}control`, { method: 'POST', body: JSON.stringify(order) })
  write(FRIEND, BEN, '那我先睡啦')
  await ben.getByRole('log').getByText('那我先睡啦').waitFor()
  expect(await ben.getByText('恭喜获得金币').count()).toBe(0)
  await ben.goBack()
  await ben.goBack()
  await ben.getByText('恭喜获得金币').waitFor()
  await ben.getByRole('button', { name: '给Ta回礼' }).click()
  await anna.getByRole('log').getByText('奶茶x1').waitFor()
  expect(place.errors).toEqual([])
})
