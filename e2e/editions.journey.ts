import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accessFaults } from './accessFaults'
import {
  closeCalendar,
  HALF_SCREEN,
  logIn,
  openConversation,
  openTab,
  otherApp,
  PHONE_SCREEN,
  Place,
  scrollsTo,
  speak,
  write,
} from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const loaded: { settings: string; url: string }[] = []
const loadedWith = (settings: string, part: string) =>
  loaded.filter((one) => one.settings === settings && one.url.includes(part)).map(({ url }) => url)

async function start(settings: string): Promise<Page> {
  const phone = await place.phone({ located: true })
  phone.on('request', (request) => loaded.push({ settings, url: request.url() }))
  return place.start(phone, settings)
}

async function nolo(number: string): Promise<Page> {
  const page = await start('?edition=nolo')
  await logIn(page, number)
  return page
}

/** Logs in with the account of a HarmonyOS phone, which takes the place of a number. */
async function harmony(nickname: string): Promise<Page> {
  const page = await start('?platform=ohos')
  await page.getByRole('button', { name: '华为账号一键登录' }).click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  const accounts = otherApp(page, '华为账号')
  await accounts.getByRole('radio', { name: nickname }).check()
  await accounts.getByRole('button', { name: '允许' }).click()
  return page
}

test('a user of the other edition and one with HarmonyOS meet, and each finds what is theirs', async () => {
  const [anna, ben] = await Promise.all([nolo('13800000001'), harmony('陈屿')])
  const tabs = anna.getByRole('navigation').getByRole('button')
  await tabs.first().waitFor()
  expect((await tabs.allInnerTexts()).map((text) => text.replace(/\d+\s*/, ''))).toEqual([
    '交友',
    '动态',
    '消息',
    '我的',
  ])
  // A refresh leaves the user on the tab that they have chosen.
  const online = anna.getByRole('tab', { name: '在线' })
  await online.click()
  await Promise.all([anna.waitForResponse('**/home/newUserV2'), openTab(anna, '交友')])
  expect(await online.getAttribute('aria-selected')).toBe('true')
  await anna.getByRole('tab', { name: '推荐' }).click()

  await openTab(anna, '我的')
  await anna.getByRole('heading', { name: '优惠福利' }).waitFor()
  expect(await accessFaults(anna)).toEqual([])

  // Its sheet for the membership is the highest.
  await anna.setViewportSize(HALF_SCREEN)
  await anna.getByRole('button', { name: '谁看过我' }).click()
  const membership = anna.getByRole('dialog', { name: '开通会员' })
  await expect.poll(() => scrollsTo(membership.getByRole('button', { name: '立即开通' }))).toBe(true)
  await membership.getByRole('button', { name: '关闭' }).click()
  await anna.setViewportSize(PHONE_SCREEN)
  await openTab(anna, '交友')

  // The lists of this edition have only one arrangement, so the filter offers only ages.
  await anna.getByRole('button', { name: '筛选' }).click()
  const filter = anna.getByRole('dialog', { name: '筛选' })
  await filter.getByLabel('最小年龄').waitFor()
  expect(await filter.getByRole('radio').count()).toBe(0)
  await filter.getByRole('button', { name: '确定' }).click()

  // The other list, out of sight, shows the same person.
  const recommended = anna.getByRole('tabpanel').first()
  await recommended.getByRole('button', { name: '陈屿的主页' }).click()
  expect(await accessFaults(anna)).toEqual([])
  await anna.getByRole('button', { name: '聊天', exact: true }).click()
  await closeCalendar(anna)
  await write(anna, '你那边下雨了吗')

  await openTab(ben, '消息')
  await openConversation(ben, '你那边下雨了吗')
  await closeCalendar(ben)
  await ben.getByRole('button', { name: '语音', exact: true }).click()
  await speak(ben)
  await anna
    .getByRole('log')
    .getByText(/^\d+″$/)
    .waitFor()
  // Each edition loads only its own pictures and code.
  expect(loadedWith('?platform=ohos', '/brand_nolo/')).toEqual([])
  expect(loadedWith('?platform=ohos', 'Nolo')).toEqual([])
  expect(loadedWith('?edition=nolo', 'bg_main_top').every((url) => url.includes('/brand_nolo/'))).toBe(true)
  expect(place.errors).toEqual([])
})
