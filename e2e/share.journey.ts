import { readFile } from 'node:fs/promises'
import jsQR from 'jsqr'
import type { BrowserContext, Page } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { inviteCodeOf } from '../service/features/share/invites'
import { sharesOf } from '../service/features/share/shares'
import { logIn, Place, readsToast } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const PHONE = '13800000002'
const me = () => place.service.world.personByPhone(PHONE) ?? expect.fail()
const weChat = (page: Page) => page.frameLocator('iframe[title="微信"]')

/** Opens a web page of the service in the app. */
async function webPage(context: BrowserContext, name: string) {
  const page = await place.start(context)
  await logIn(page, PHONE)
  await page.getByRole('article').first().waitFor()
  await page.goto(`${place.service.url}webview?url=${encodeURIComponent(`${place.service.url}web/${name}`)}`)
  return { page, web: page.frameLocator('iframe').first() }
}

/** Saves a picture with this button, and reads the QR code in it, as a friend's camera would. */
async function readSaved(page: Page, button: string) {
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    readsToast(page, '保存成功', page.getByRole('button', { name: button }).click()),
  ])
  const file = await readFile(await download.path())
  const { data, info } = await sharp(file).ensureAlpha().raw().toBuffer({ resolveWithObject: true })
  const code = jsQR(new Uint8ClampedArray(data), info.width, info.height)?.data
  return { name: download.suggestedFilename(), size: [info.width, info.height], code }
}

test('an invitation is saved with a code that leads friends in, and sent to one of them', async () => {
  place.service.faults.next('h5/invite/info', { broken: 'status' })
  const { page, web } = await webPage(await place.phone({ located: true }), 'invite.html')
  await web.getByText('网络连接失败').waitFor()
  // The next touch asks for the code anew. Without it there is nothing to copy.
  await web.getByRole('heading', { name: '我的邀请' }).click()
  await web.getByRole('button', { name: '复制邀请码' }).click()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(inviteCodeOf(me()))

  await web.getByRole('button', { name: '生成邀请海报' }).click()
  await page.getByRole('img', { name: '第2张海报' }).waitFor()
  const choose = (number: number) => page.getByRole('button', { name: `选择第${number}张海报` })
  // Whoever reaches a poster by keys or with a screen reader has it in front.
  await choose(3).focus()
  await expect.poll(() => choose(3).getAttribute('aria-pressed')).toBe('true')
  await choose(2).click()
  const saved = await readSaved(page, '保存图片')
  expect(saved).toMatchObject({ name: expect.stringMatching(/^invite_share_\d+\.png$/), size: [960, 1385] })

  const friend = await (await place.phone()).newPage()
  await friend.goto(saved.code ?? '')
  await friend.getByText(`${me().nickname} 邀请你加入`).waitFor()

  await page.getByRole('button', { name: '微信好友' }).click()
  await weChat(page).getByRole('button', { name: '安安静静' }).click()
  await weChat(page).getByRole('button', { name: '发送', exact: true }).click()
  await weChat(page).getByRole('button', { name: '返回暖屿' }).click()
  await page.getByRole('button', { name: '微信好友' }).waitFor({ state: 'hidden' })
  await expect.poll(() => sharesOf(place.service.world, me())).toEqual(['InviteFriend WeChat'])
  expect(place.errors).toEqual([])
})

test('the animated poster of an activity is shared, saved, copied as a password and made a post', async () => {
  const context = await place.phone({ located: true })
  // The portrait lies on another host, which lets pages read it.
  me().headPic = 'https://pictures.example/head.svg'
  await context.route('https://pictures.example/**', (route) =>
    route.fulfill({
      contentType: 'image/svg+xml',
      headers: { 'access-control-allow-origin': '*' },
      body: '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9"/></svg>',
    }),
  )
  const { page, web } = await webPage(context, 'party.html')
  const before = sharesOf(place.service.world, me()).length
  const openPoster = async () => {
    await web.getByRole('button', { name: '去分享' }).click()
    await page.getByRole('img', { name: '分享灯会，照亮更多人' }).waitFor()
  }
  await openPoster()
  expect((await readSaved(page, '保存海报')).code).toContain('/web/join.html?code=')

  await page.getByRole('button', { name: '复制口令' }).click()
  await page.getByRole('button', { name: '前往微信分享' }).waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/#LAMP\d+#/)
  await page.goBack()

  await page.getByRole('button', { name: '发动态' }).click()
  await page.getByRole('textbox').filter({ hasText: '你也来试试吧~' }).waitFor()
  await readsToast(page, '发布成功', page.getByRole('button', { name: '立即发布' }).click())
  await openPoster()
  await page.getByRole('button', { name: '朋友圈' }).click()
  await weChat(page).getByRole('button', { name: '取消' }).first().click()
  await openPoster()
  await page.getByRole('button', { name: '朋友圈' }).click()
  await weChat(page).getByRole('button', { name: '发表' }).click()
  await weChat(page).getByRole('button', { name: '返回暖屿' }).click()
  await expect
    .poll(() => sharesOf(place.service.world, me()).slice(before))
    .toEqual(['Activity party FriendCircle'])
  expect(place.errors).toEqual([])
})
