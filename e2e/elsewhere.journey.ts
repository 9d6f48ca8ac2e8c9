import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Browser } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { launchBrowser } from '../scripts/browser.mjs'
import { buildForElsewhere } from '../scripts/prepare.mjs'
import { StaticFiles } from '../service/StaticFiles'
import { addPictures, photo } from './addPictures'
import { accept, callPhone, hears, placeCall, sees } from './callPhones'
import { closeCalendar, openTab, otherApp, Place, readsToast, write } from './Place'

let app: Server
let browser: Promise<Browser> | undefined
let place: Place
beforeAll(async () => {
  const files = new StaticFiles(await buildForElsewhere())
  app = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '', 'http://app')
    files.serve(request, response, pathname).catch(() => response.writeHead(404).end())
  })
  await new Promise<void>((resolve) => app.listen(0, '127.0.0.1', resolve))
  const { port } = app.address() as AddressInfo
  place = await Place.open(({ url }) => {
    const hosts = { 'service.test': new URL(url).host }
    browser = launchBrowser({ light: true, pictures: 5, hosts })
    return browser
  }, `http://127.0.0.1:${port}/`)
})
afterAll(async () => {
  await place?.close()
  await (await browser)?.close()
  app?.closeAllConnections()
  app?.close()
})

test('with an app from another address people write, call, pay, read the terms and post', async () => {
  const [anna, ben] = await Promise.all([callPhone(place, '13800000001'), callPhone(place, '13800000002')])
  const { world } = place.service
  const [annaId, benId] = ['13800000001', '13800000002'].map((phone) => world.personByPhone(phone)?.id ?? 0)
  expect(await ben.locator('meta[name="description"]').getAttribute('content')).toContain('暖屿')

  await ben.goto(`${place.url}chat/${annaId}`)
  await closeCalendar(ben)
  await write(ben, '从别处来的消息')
  await openTab(anna, '消息')
  await anna.getByText('从别处来的消息').last().waitFor()

  await placeCall(place, ben, annaId ?? 0)
  await accept(anna).click()
  await Promise.all([anna, ben].flatMap((page) => [sees(page), hears(page)]))
  await ben.getByRole('button', { name: '挂断' }).click()
  await ben.getByRole('dialog').getByRole('button', { name: '确定' }).click()

  await ben.goto(place.url)
  await openTab(ben, '我的')
  await ben.getByRole('button', { name: '充值', exact: true }).click()
  const coins = world.ledger.coinsOf(benId ?? 0)
  await ben.getByText('¥ 30', { exact: true }).click()
  await ben.getByRole('button', { name: '微信支付' }).click()
  const cashier = otherApp(ben, '微信支付')
  await cashier.getByRole('button', { name: '确认支付' }).click()
  await readsToast(ben, '充值成功', cashier.getByRole('button', { name: '完成' }).click())
  // The first purchase brings a reward of 30.
  await expect.poll(() => world.ledger.coinsOf(benId ?? 0)).toBe(coins + 360)

  await ben.getByText('《用户充值约定》').click()
  await ben.frameLocator('iframe').getByRole('heading').first().waitFor()
  // The agreement is a page of the service, which needs no warning.
  await ben.getByRole('heading', { name: '用户充值约定' }).waitFor()
  expect(await ben.getByText('外部网页').count()).toBe(0)

  await ben.goto(place.url)
  await openTab(ben, '动态')
  await ben.getByRole('tab', { name: '最新' }).click()
  await ben.getByRole('button', { name: '发动态' }).click()
  await ben.getByLabel('动态内容').fill('别处的晚霞')
  await addPictures(ben, await photo('a.jpg', '#f80'))
  await ben.getByRole('button', { name: '你在哪里？' }).click()
  await ben.getByRole('dialog', { name: '添加位置' }).getByText('滨江步道').click()
  await readsToast(ben, '发布成功,等待系统审核', ben.getByRole('button', { name: '立即发布' }).click())
  const post = ben.getByRole('article').filter({ hasText: '别处的晚霞' })
  await post.getByText('滨江步道').waitFor()
  expect(place.errors).toEqual([])
})
