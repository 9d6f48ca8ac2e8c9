import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { accessFaults } from './accessFaults'
import { logIn, Place, readsToast } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

async function enter(phone: string, path: string): Promise<Page> {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, phone)
  await page.getByRole('article').first().waitFor()
  await page.goto(place.service.url + path)
  return page
}

const tap = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).click()

async function say(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: '消息' }).fill(text)
  await tap(page, '发送')
}

test('somebody makes a companion and talks with it; another user finds it on the square', async () => {
  const page = await enter('13800000002', 'ai-hall')
  await tap(page, '我的创建')
  await tap(page, '创建人物')

  await tap(page, '下一步')
  await page.getByText('请上传头像').waitFor()
  const choosing = page.waitForEvent('filechooser')
  await tap(page, '上传头像')
  await tap(page, '从相册选择')
  const buffer = readFileSync('public/assets/images/ai/ic_ai_head_default.webp')
  await (await choosing).setFiles({ name: 'head.webp', mimeType: 'image/webp', buffer })
  await tap(page, '完成')
  await page.getByLabel('昵称').fill('阿雪')
  await page.getByLabel('女').check()
  await tap(page, /生日/)
  await tap(page, '确认')
  await tap(page, /音色/)
  await tap(page, '温柔女声')
  await tap(page, '确定')
  await page.getByLabel('职业').fill('滑雪教练')
  await tap(page, /学历/)
  await tap(page, '确认')
  expect(await accessFaults(page)).toEqual([])
  await tap(page, '下一步')

  await tap(page, '开朗')
  await tap(page, '元气满满')
  await page.getByRole('button', { name: '自定义' }).first().click()
  await page.getByPlaceholder('请输入').last().fill('傲雪')
  await tap(page, '创建')
  await page.getByRole('button', { name: '傲雪', pressed: true }).waitFor()
  expect(await accessFaults(page)).toEqual([])
  await tap(page, '下一步')

  await page.getByLabel('ta是你的').fill('雪场搭子')
  await page.getByLabel('ta的梦想').fill('滑遍所有雪山')
  const [writeStory, writePrologue] = await page.getByRole('button', { name: '一键生成' }).all()
  await writeStory?.click()
  await writePrologue?.click()
  await expect.poll(() => page.getByLabel('人物故事').inputValue()).not.toBe('')
  await expect.poll(() => page.getByLabel('开场白').inputValue()).not.toBe('')
  const prologue = await page.getByLabel('开场白').inputValue()
  await tap(page, '创建人物')
  await tap(page, '好的')

  const chat = page.getByRole('log')
  await chat.getByText(prologue).waitFor()
  await say(page, '你的梦想是什么')
  await chat.getByText(/滑遍所有雪山/).waitFor()

  const other = await enter('13800000001', 'ai-hall')
  // Others see the new companion once it has been reviewed.
  await expect
    .poll(
      async () => {
        await other.reload()
        await other.getByRole('article').first().waitFor()
        return other.getByRole('button', { name: '阿雪' }).count()
      },
      { interval: 1000 },
    )
    .toBe(1)
  await other.getByRole('article').filter({ hasText: '阿雪' }).getByRole('button', { name: '聊天' }).click()
  await other.getByRole('log').getByText(prologue).waitFor()

  // The form still lies below the chat, and has nothing unsaved in it.
  await page.goBack()
  await page.getByRole('heading', { name: '创建人物' }).waitFor()
  await page.goBack()
  await tap(page, '阿雪的更多操作')
  await tap(page, '编辑')
  await page.getByLabel('职业').fill('滑雪冠军')
  await readsToast(page, '编辑成功', tap(page, '完成'))
  await tap(page, '阿雪的更多操作')
  await tap(page, '删除')
  await page.getByRole('dialog', { name: '删除人物' }).getByRole('button', { name: '删除' }).click()
  await page.getByText('暂未创建AI人物').waitFor()
  expect(place.errors).toEqual([])
})

test('who has no card sees what one gives, buys it, and sends the failed message again', async () => {
  const page = await enter('13800000004', 'chat/1000000016?nickname=白露')
  await page
    .getByRole('log')
    .getByText(/茶已经温着了/)
    .waitFor()
  await say(page, '今年的茶好喝吗')
  const sheet = page.getByRole('dialog', { name: '畅聊卡' })
  await sheet.getByText('免费通话').waitFor()
  expect(await accessFaults(page)).toEqual([])
  // A user who leaves without a card is offered a coupon.
  await tapBeside(page, () => sheet.getByText('限时减5元').waitFor({ timeout: 1000 }))
  // The button pulses without end, and a click would wait for it to stand still.
  await sheet.getByRole('button', { name: '立即开通' }).press('Enter')
  await tap(page, '微信支付')
  const cashier = page.frameLocator('iframe[title="微信支付"]')
  await cashier.getByText('33', { exact: false }).first().waitFor()
  await cashier.getByRole('button', { name: '确认支付' }).click()
  await readsToast(page, '充值成功', cashier.getByRole('button', { name: '完成' }).click())
  await sheet.getByText('畅聊卡生效中').waitFor()
  expect(await sheet.getByText('限时减5元').count(), 'the coupon is spent').toBe(0)
  await tapBeside(page, () => sheet.waitFor({ state: 'detached', timeout: 1000 }))
  await tap(page, '发送失败，点击重发')
  await page
    .getByRole('log')
    .getByText(/白露茶/)
    .waitFor()
  expect(place.errors).toEqual([])
})

/** Taps beside a sheet until that has the wanted effect: a tap counts only once the user can have seen what is there. */
async function tapBeside(page: Page, effect: () => Promise<void>): Promise<void> {
  do await page.mouse.click(195, 20)
  while (
    !(await effect().then(
      () => true,
      () => false,
    ))
  )
}
