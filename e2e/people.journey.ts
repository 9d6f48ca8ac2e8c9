import { afterAll, beforeAll, expect, test } from 'vitest'
import { greet, logIn, openTab, Place, readsToast } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('somebody greets a person, writes without a network, sends it again, and blocks the person', async () => {
  const phone = await place.phone({ located: true })
  const page = await place.start(phone)
  await logIn(page, '13800000002')
  await greet(page)
  const chat = page.getByRole('log')
  await chat
    .getByText(/你好|嗨/)
    .first()
    .waitFor()

  await phone.setOffline(true)
  await page.getByRole('textbox', { name: '消息' }).fill('周末去爬山吗')
  // An impatient user taps twice: the second tap sends nothing and opens nothing.
  await page.getByRole('button', { name: '发送', exact: true }).dblclick()
  const failed = page.getByRole('button', { name: '发送失败，点击重发' })
  // The picture on the button can't be loaded offline, so its text is shown.
  await failed.getByText('!').waitFor()
  await phone.setOffline(false)
  await failed.click()
  await failed.waitFor({ state: 'detached' })
  expect(await chat.getByText('周末去爬山吗').count()).toBe(1)

  await page.getByRole('button', { name: /查看主页/ }).click()
  const name = await page.getByRole('heading', { level: 1 }).last().innerText()
  await page.getByText('查看全部').click()
  await page.getByRole('heading', { name: `${name}的动态` }).waitFor()
  await page.goBack()
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByText('拉黑', { exact: true }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('已添加至黑名单，不能互发消息').waitFor()
  expect(place.errors).toEqual([])
})

test('who has looked at the own page is for members; a friend who is removed has gone', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000004')
  const person = place.service.world.personByPhone('13800000004') ?? expect.fail()
  person.vip = false
  await openTab(page, '消息')
  await page.getByRole('button', { name: /最近谁看过你/ }).click()
  await page.getByRole('dialog', { name: '开通会员' }).waitFor()
  await page.keyboard.press('Escape')

  await page.getByRole('tab', { name: '好友' }).click()
  const friends = page.getByText(/^亲密度\d+/)
  await friends.first().waitFor()
  const before = await friends.count()
  await friends.first().click({ button: 'right' })
  await page.getByText('删除密友').click()
  await readsToast(page, '删除成功', page.getByRole('button', { name: '确定' }).click())
  expect(await friends.count()).toBe(before - 1)
  expect(place.errors).toEqual([])
})

test('in the settings of a chat somebody is silenced and blocked, and forgiven on their home page', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000004')
  await openTab(page, '消息')
  const row = page.locator('[data-conversation^="1"]').first()
  const friend = place.service.world.person(Number(await row.getAttribute('data-conversation')))
  await row.getByRole('button').last().press('Enter')
  await page.getByRole('button', { name: '更多', exact: true }).click()
  await page.getByRole('switch', { name: '消息免打扰' }).click()
  await page.getByRole('switch', { name: '消息免打扰', checked: true }).waitFor()
  await page.getByRole('button', { name: '付费关系' }).click()
  await page.getByRole('button', { name: '我知道了' }).click()

  await page.getByRole('button', { name: '拉黑' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  const blocked = page.getByRole('button', { name: '拉黑 已添加至黑名单' })
  await blocked.waitFor()
  await page.getByRole('button', { name: friend?.nickname }).click()
  await page.getByText('已添加至黑名单，不能互发消息').waitFor()
  await page.getByRole('button', { name: '更多', exact: true }).last().click()
  await readsToast(page, '取消拉黑成功', page.getByText('取消拉黑', { exact: true }).click())
  await page.goBack()
  await blocked.waitFor({ state: 'detached' })
  expect(place.errors).toEqual([])
})
