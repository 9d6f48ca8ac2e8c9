import { afterAll, beforeAll, expect, test } from 'vitest'
import { accessFaults } from './accessFaults'
import { greet, HALF_SCREEN, logIn, openTab, Place, readsToast, scrollsTo, write } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test.each([
  ['common', '13800000002'],
  ['nolo', '13800000004'],
])('%s: somebody greets, chats until they have no coins, buys some, and goes on', async (edition, number) => {
  const page = await place.start(await place.phone({ located: true }), `?edition=${edition}`)
  await logIn(page, number)
  // Only messages to women cost coins. The list may also hold the man with whom the first of these tests has logged in.
  await greet(page.getByRole('article').filter({ hasNotText: '陈屿' }))

  const { ledger, ...world } = place.service.world
  const me = [...world.people.values()].find(({ phone }) => phone === number)?.id ?? 0
  ledger.pay(me, ledger.coinsOf(me), '花光')
  const say = async (text: string) => {
    await write(page, text)
    await page.getByRole('log').getByText(text, { exact: true }).waitFor()
  }
  const failed = page.getByRole('button', { name: '发送失败，点击重发' })
  const sheet = page.getByRole('dialog', { name: '选择充值金额' })
  // The first few messages are free.
  for (const text of ['在忙吗', '今天天气真好', '想去海边走走', '一起吗']) await say(text)
  await sheet.getByText('¥ 30', { exact: true }).waitFor()
  expect(await accessFaults(page)).toEqual([])
  await sheet.getByText('¥ 30', { exact: true }).click()
  await page.getByRole('button', { name: '微信支付' }).click()
  const cashier = page.frameLocator('iframe[title="微信支付"]')
  await cashier.getByRole('button', { name: '确认支付' }).click()
  await readsToast(page, '充值成功', cashier.getByRole('button', { name: '完成' }).click())
  // The first purchase brings a reward of 30. One of the offers has the same number.
  await sheet.getByText('360', { exact: true }).nth(1).waitFor()
  expect(ledger.coinsOf(me)).toBe(360)

  await sheet.getByRole('button', { name: '关闭' }).click()
  // The failed message isn't sent by itself: the coins are all there.
  expect(ledger.coinsOf(me)).toBe(360)
  await failed.click()
  await failed.waitFor({ state: 'detached' })
  expect(ledger.coinsOf(me)).toBeLessThan(360)
  expect(place.errors).toEqual([])
})

test('somebody becomes a member where they were missing it, and signs in for the daily coins', async () => {
  const page = await place.start(await place.phone({ located: true }))
  const { world, url } = place.service
  const me = [...world.people.values()].find(({ phone }) => phone === '13800000004') ?? expect.fail()
  await fetch(`${url}control`, { method: 'POST', body: JSON.stringify({ membership: 0, to: me.phone }) })
  await logIn(page, '13800000004')
  await openTab(page, '我的')
  await page.setViewportSize(HALF_SCREEN)
  await page.getByRole('button', { name: '谁看过我' }).click()
  const sheet = page.getByRole('dialog', { name: '开通会员' })
  await sheet.getByRole('radio', { name: '连续包月' }).click()
  expect(await sheet.getByRole('checkbox').isChecked()).toBe(false)
  const buy = sheet.getByRole('button', { name: '立即开通' })
  await expect.poll(() => scrollsTo(buy)).toBe(true)
  await buy.click()
  await page.getByRole('button', { name: '同意并开通' }).click()
  await page.getByRole('button', { name: '支付宝支付' }).click()
  const cashier = page.frameLocator('iframe[title="支付宝"]')
  await cashier.getByRole('button', { name: '确认支付' }).click()
  await readsToast(page, '开通成功', cashier.getByRole('button', { name: '完成' }).click())
  await sheet.getByRole('button', { name: '关闭' }).click()
  await page.getByText('会员生效中，还剩31天').waitFor()

  const coins = world.ledger.coinsOf(me.id)
  await page.getByText('签到奖励').click()
  const signIn = page.getByRole('button', { name: '签到领奖' })
  await expect.poll(() => scrollsTo(signIn)).toBe(true)
  await signIn.click()
  const reward = page.getByRole('dialog', { name: '恭喜获得' })
  await reward.getByText('金币x20').waitFor()
  expect(world.ledger.coinsOf(me.id)).toBe(coins + 20)
  await reward.getByRole('button', { name: '做任务，领更多金币' }).click()
  await page.getByRole('button', { name: '每日签到：已完成' }).waitFor()
  expect(place.errors).toEqual([])
})
