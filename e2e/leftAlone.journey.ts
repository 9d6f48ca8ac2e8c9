import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { relations } from '../service/people/relations'
import { logIn, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const [ANNA, BEN] = [10_903, 10_902]

/** Waits until the ornament in the head of a chat has moved, and then stood still for some seconds. */
const isAtRest = (chat: Page): Promise<void> =>
  chat.evaluate(async () => {
    const look = () =>
      [...document.querySelectorAll<HTMLCanvasElement>('h1 canvas')].map((part) => part.toDataURL()).join()
    let last = look()
    let movedAt: number | null = null
    while (movedAt === null || performance.now() - movedAt < 2500) {
      await new Promise((done) => setTimeout(done, 250))
      const now = look()
      if (now !== last) movedAt = performance.now()
      last = now
    }
  })

test('phones that lie about go on, whatever arrives while a chat, the feed or a main tab is open', async () => {
  const { world, url } = place.service
  // A small gift brings the two closer by more than a step of the chat's ornament, and to no new level.
  relations(world).set(ANNA, BEN, 15)
  /** Opens the chat with the friend and some tabs, each in a window of its own, so that all are left alone at once. */
  const layDown = async (number: string, friend: number, tabs: string[]) => {
    const phone = await place.phone({ located: true })
    const chat = await place.start(phone)
    await logIn(chat, number)
    await chat.getByRole('article').first().waitFor()
    const others = await Promise.all(
      tabs.map(async (tab) => {
        const page = await place.open(phone)
        await openTab(page, tab)
        return page
      }),
    )
    await chat.goto(`${url}chat/${friend}`)
    await isAtRest(chat)
    return [chat, ...others] as const
  }
  const phones = await Promise.all([
    layDown('13800000003', BEN, ['动态', '我的']),
    layDown('13800000002', ANNA, ['交友', '消息']),
  ])

  world.im.send({ from: BEN, to: ANNA, content: '睡了吗' })
  world.im.send({ from: ANNA, to: BEN, content: '还没呢' })
  const order = { gift: '玫瑰', from: BEN, to: ANNA }
  await fetch(`${url}control`, { method: 'POST', body: JSON.stringify(order) })
  const hasFailed = (page: Page) => page.getByText('页面加载失败')
  for (const [chat] of phones) await chat.getByText('亲密度 25').or(hasFailed(chat)).waitFor()
  for (const page of phones.flat()) expect(await hasFailed(page).count()).toBe(0)
  const [[anna], [ben]] = phones
  await anna.getByRole('log').getByText('收到礼物').waitFor()
  await ben.getByRole('log').getByText('还没呢').waitFor()

  for (const id of [ANNA, BEN]) world.openSession(id)
  for (const page of phones.flat()) await page.getByRole('button', { name: '手机号登录' }).waitFor()
  expect(place.errors).toEqual([])
})
