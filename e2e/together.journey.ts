import { afterAll, beforeAll, expect, test } from 'vitest'
import { accessFaults } from './accessFaults'
import { closeCalendar, logIn, Place, write } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const idOf = (phone: string) => place.service.world.personByPhone(phone)?.id ?? expect.fail()

test('two friends who write to each other see the day marked in their calendar', async () => {
  const [hers, his] = [
    await place.start(await place.phone({ located: true })),
    await place.start(await place.phone({ located: true })),
  ]
  for (const [page, phone, friend] of [
    [hers, '13800000001', '13800000002'],
    [his, '13800000002', '13800000001'],
  ] as const) {
    await logIn(page, phone)
    await page.getByRole('navigation').waitFor()
    await page.goto(`${place.service.url}chat/${idOf(friend)}`)
    await closeCalendar(page)
    await write(page, '早上好')
  }
  await his.getByRole('log').getByText('早上好').nth(1).waitFor()
  await his.getByRole('button', { name: '好友空间' }).first().click()
  const space = his.getByRole('dialog', { name: '好友空间' })
  // Content that is longer than the sheet scrolls inside it.
  const tasks = await space.getByRole('tabpanel').first().boundingBox()
  expect(tasks?.height).toBeLessThan(500)
  const faults = await accessFaults(his)
  for (const tab of ['动态', '纪念日']) {
    await space.getByRole('tab', { name: tab }).click()
    await space.getByRole('tabpanel').filter({ hasText: '天' }).last().waitFor()
    faults.push(...(await accessFaults(his)))
  }
  place.service.faults.next('social/friend/cp/clockInfo', { code: 403, message: '稍后再来' })
  await space.getByRole('button', { name: '打卡日历' }).click()
  const calendar = his.getByRole('dialog', { name: '打卡日历' })
  const again = calendar.getByRole('button', { name: '重新加载' })
  const overhang = await again.evaluate((button) => {
    const card = button.closest('[role="dialog"]')
    return card && button.getBoundingClientRect().bottom - card.getBoundingClientRect().bottom
  })
  expect(overhang).toBeLessThan(0)
  await again.click()
  await calendar.getByText('今天').getByRole('img', { name: '双方已打卡' }).waitFor()
  faults.push(...(await accessFaults(his)))
  for (const name of ['打卡日历', '好友空间'])
    await his.getByRole('dialog', { name }).getByRole('button', { name: '关闭' }).click()
  await his
    .getByRole('button', { name: /亲密度/ })
    .first()
    .click()
  await his.getByRole('dialog', { name: '亲密等级' }).waitFor()
  faults.push(...(await accessFaults(his)))
  expect(faults).toEqual([])
  expect(place.errors).toEqual([])
})

test('somebody goes from the matchmaker to a person who fits, and writes to them', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000003')
  await page.getByRole('button', { name: '红娘牵线' }).click()
  await page.getByRole('button', { name: '进入心动匹配' }).click()
  await page.getByRole('button', { name: '点击开始' }).click()
  for (const wish of ['25-30岁', '同城优先', '幽默开朗', '不看重', '认真恋爱'])
    await page.getByRole('button', { name: wish, exact: true }).click()
  await page.getByRole('button', { name: '开始匹配' }).click()
  await page.getByRole('button', { name: '聊一聊' }).click()
  // The result of the calculation stands in the chat already.
  await page.getByRole('log').getByRole('img').first().waitFor()
  expect(place.errors).toEqual([])
})
