import { afterAll, beforeAll, expect, test } from 'vitest'
import { logIn, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('somebody runs out of coins in a chat, buys some over it, and sends the failed message again', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000002')
  await page.getByRole('button', { name: '搭讪', exact: true }).first().click()
  await page.getByRole('button', { name: '去聊聊' }).click()

  const { ledger, ...world } = place.service.world
  const me = [...world.people.values()].find(({ phone }) => phone === '13800000002')?.id ?? 0
  ledger.pay(me, ledger.coinsOf(me), '花光')
  const say = async (text: string) => {
    await page.getByRole('textbox', { name: '消息' }).fill(text)
    await page.getByRole('button', { name: '发送', exact: true }).click()
    await page.getByRole('log').getByText(text, { exact: true }).waitFor()
  }
  const failed = page.getByRole('button', { name: '发送失败，点击重发' })
  const sheet = page.getByRole('dialog', { name: '选择充值金额' })
  // The first few are free.
  for (const text of ['在忙吗', '今天天气真好', '想去海边走走', '一起吗']) await say(text)
  await sheet.getByText('¥ 30', { exact: true }).click()
  await page.getByRole('button', { name: '微信支付' }).click()
  const cashier = page.frameLocator('iframe[title="微信支付"]')
  await cashier.getByRole('button', { name: '确认支付' }).click()
  await cashier.getByRole('button', { name: '完成' }).click()
  await page.getByText('充值成功').waitFor()
  await sheet.getByText('330', { exact: true }).waitFor()
  expect(ledger.coinsOf(me)).toBe(330)

  await sheet.getByRole('button', { name: '关闭' }).click()
  // Nothing is sent by itself.
  expect(ledger.coinsOf(me)).toBe(330)
  await failed.click()
  await failed.waitFor({ state: 'detached' })
  expect(ledger.coinsOf(me)).toBeLessThan(330)
  expect(place.errors).toEqual([])
})
