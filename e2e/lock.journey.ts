import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accept, askForPrice, callPhone, isAlone, placeCall, sees } from './callPhones'
import { openTab, Place, readsToast } from './Place'

const [ANNA, BEN] = ['13800000001', '13800000002'] as const

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const idOf = (number: string) => place.service.world.personByPhone(number)?.id ?? 0
const isLocked = (page: Page) => page.getByRole('heading', { name: '青少年模式已开启' }).waitFor()

async function enterPassword(page: Page, password: string, button: string): Promise<void> {
  await page.getByLabel('密码', { exact: true }).fill(password)
  await page.getByRole('button', { name: button }).click()
}

test('parents lock the app during a call, and nothing opens it but their password', async () => {
  const [anna, ben] = await Promise.all([callPhone(place, ANNA), callPhone(place, BEN)])
  const other = await place.open(ben.context())
  await other.getByRole('navigation').waitFor()

  await placeCall(place, ben, idOf(ANNA))
  await accept(anna).click()
  await Promise.all([sees(anna), sees(ben)])
  await ben.getByRole('button', { name: '最小化' }).click()
  await ben.goBack()
  await openTab(ben, '我的')
  await ben.getByRole('button', { name: '设置' }).click()
  await ben.getByText('青少年模式').click()
  await ben.getByRole('button', { name: '开启青少年模式' }).click()
  await enterPassword(ben, '2580', '下一步')
  await Promise.all([anna.getByText('对方已挂断，通话结束').waitFor(), enterPassword(ben, '2580', '确定')])
  await Promise.all([isLocked(ben), isLocked(other), isAlone(ben)])

  // The lock holds against a call, the back key, addresses and a reload.
  const price = await askForPrice(place, anna, idOf(BEN))
  await Promise.all([anna.getByText('对方忙', { exact: true }).waitFor(), price.click()])
  expect(await accept(ben).count()).toBe(0)
  await ben.getByRole('button', { name: '关闭青少年模式' }).click()
  await ben.getByRole('heading', { name: '请输入密码' }).waitFor()
  await ben.evaluate(() => history.back())
  await isLocked(ben)
  await ben.evaluate(() => history.back())
  await isLocked(ben)
  for (const address of ['', `chat/${idOf(ANNA)}`, 'phone-login', 'youth-mode?isEnabled=0']) {
    await ben.goto(place.service.url + address)
    await isLocked(ben)
  }
  await ben.reload()
  await isLocked(ben)

  await ben.getByRole('button', { name: '关闭青少年模式' }).click()
  await readsToast(ben, '密码错误', enterPassword(ben, '0852', '确认关闭'))
  await enterPassword(ben, '2580', '确认关闭')
  await ben.getByRole('navigation').waitFor()
  await other.getByRole('heading', { name: '青少年模式未开启' }).waitFor()
  await other.getByRole('button', { name: '返回' }).click()
  await other.getByRole('navigation').waitFor()
  expect(place.errors).toEqual([])
})
