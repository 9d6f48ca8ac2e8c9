import { afterAll, beforeAll, expect, test } from 'vitest'
import { accessFaults } from './accessFaults'
import { accept, callPage, callPhone, hears, isAlone, placeCall, sees } from './callPhones'
import {
  closeCalendar,
  conversation,
  HALF_SCREEN,
  openTab,
  PHONE_SCREEN,
  Place,
  scrollsTo,
  write,
} from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('two people see and hear each other, chat meanwhile, and both chats remember the call', async () => {
  const [anna, ben] = await Promise.all([callPhone(place, '13800000001'), callPhone(place, '13800000002')])
  const [annaId = 0, benId] = ['13800000001', '13800000002'].map(
    (number) => place.service.world.personByPhone(number)?.id,
  )
  await anna.goto(`${place.url}chat/${benId}`)
  await closeCalendar(anna)
  const sheets = ['好友空间', '打卡日历']
  for (const name of sheets) await anna.getByRole('button', { name }).first().click()

  await anna.setViewportSize(HALF_SCREEN)
  await placeCall(place, ben, annaId)
  await callPage(ben).getByText('正在呼叫对方，等待接通').waitFor()
  expect(await accessFaults(ben)).toEqual([])
  await expect.poll(() => scrollsTo(accept(anna))).toBe(true)
  await accept(anna).click()
  await anna.setViewportSize(PHONE_SCREEN)
  const pages = [anna, ben]
  await Promise.all(pages.map((page) => sees(page)))
  await Promise.all(pages.map((page) => hears(page)))
  expect(await accessFaults(ben)).toEqual([])

  await ben.getByRole('button', { name: '静音' }).click()
  await hears(anna, false)
  await ben.getByRole('button', { name: '静音' }).click()
  await hears(anna)

  // During the call the two write to each other.
  await ben.getByRole('button', { name: '最小化' }).click()
  await sees(ben)
  await ben.getByRole('button', { name: '聊天', exact: true }).click()
  await closeCalendar(ben)
  await write(ben, '看得到我吗')
  await anna.getByRole('button', { name: '最小化' }).click()
  // The sheets from before the call are there again, and the call can still be seen and reached.
  await anna.getByRole('dialog', { name: '打卡日历' }).waitFor()
  await anna.getByRole('button', { name: '返回通话' }).click()
  await anna.getByRole('button', { name: '最小化' }).click()
  for (const name of sheets.reverse())
    await anna.getByRole('dialog', { name }).getByRole('button', { name: '关闭' }).click()
  await anna.getByRole('button', { name: '返回', exact: true }).click()
  await openTab(anna, '消息')
  await conversation(anna, '看得到我吗').waitFor()

  await ben.getByRole('button', { name: '返回通话' }).click()
  await ben.getByRole('button', { name: '挂断' }).click()
  await Promise.all([
    anna.getByText('对方已挂断，通话结束').waitFor(),
    ben.getByRole('dialog').getByRole('button', { name: '确定' }).click(),
  ])
  await anna.getByRole('button', { name: '返回通话' }).waitFor({ state: 'detached' })
  await ben
    .getByRole('log')
    .getByText(/视频时长/)
    .waitFor()
  await Promise.all(pages.map(isAlone))
  await conversation(anna, '看得到我吗').waitFor({ state: 'detached' })
  expect(place.errors).toEqual([])
})
