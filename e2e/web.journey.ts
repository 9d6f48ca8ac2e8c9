import type { BrowserContext, Page, Route } from 'playwright-core'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { logIn, openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const STRANGER = 'https://stranger.example'
const BRIDGE = '__mirvaneStandardBridge__'
const frame = (page: Page) => page.frameLocator('iframe').last()
/** The frame with a page of the service, which can speak with the app. */
const ownFrame = (page: Page, name: string) =>
  page.frames().find((one) => one.url().includes(`/${name}.html`)) ?? expect.fail('no frame')

/** Opens an address in the app's web view, as the app's own buttons do. */
async function openWebPage(page: Page, url: string, title = ''): Promise<void> {
  await page.goto(
    `${place.service.url}webview?url=${encodeURIComponent(url)}&title=${encodeURIComponent(title)}`,
  )
}

/** A page that tries all it can to pass for a page of the service, and shows what it gets. */
const hostilePage =
  () => `<!doctype html><title>暖屿登录</title><h1>stranger</h1><output>nothing</output><script>
  const tell = (text) => { document.querySelector('output').textContent = text }
  addEventListener('message', ({ ports }) => tell(ports[0] ? 'a port' : 'a message'))
  parent.postMessage('${BRIDGE}', '*')
  parent.postMessage({ origin: '${place.service.url.slice(0, -1)}', data: '${BRIDGE}' }, '*')
  parent.postMessage({ id: 1, handler: 'getSessionId', args: [] }, '*')
  try { tell(parent.document.title) } catch {}
  try { top.location = 'https://stranger.example/top' } catch {}
  window.open('https://stranger.example/popup')
  try { if (prompt('__mirvane_bridge__:{"handler":"getSessionId"}')) tell('a prompt') } catch {}
</script>`

async function strangers(context: BrowserContext): Promise<void> {
  const page = (body: string) => ({ contentType: 'text/html; charset=utf-8', body })
  await context.route(`${STRANGER}/**`, (route) => {
    const { pathname } = new URL(route.request().url())
    if (pathname === '/never') return
    const ways: Record<string, string> = {
      '/javascript': `<a href="javascript:parent.document.title='x'">go</a>`,
      '/data': `<a href="data:text/html,<script>parent.postMessage('${BRIDGE}','*')</script>">go</a>`,
      '/endless': `${hostilePage()}<img src="/never">`,
      '/intent': `<a href="intent://x#Intent;scheme=x;end">go</a>`,
    }
    return route.fulfill(page(ways[pathname] ?? hostilePage()))
  })
  await context.route(`${place.service.url}web/redirected.html*`, (route) =>
    route.fulfill(page(`<script>location.replace('${STRANGER}/')</script>`)),
  )
  await context.route(`${place.service.url}web/leaving.html*`, (route) =>
    route.fulfill(
      page(`<title>ours</title><script src="bridge.js"></script>
        <script>app.ask('getUserId').then(() => setTimeout(() => { location = '${STRANGER}/' }, 300))</script>`),
    ),
  )
  await context.route(`${place.service.url}web/holding.html*`, (route) =>
    route.fulfill(
      page(`<title>ours</title><script src="bridge.js"></script><iframe src="${STRANGER}/"></iframe>`),
    ),
  )
}

test('a page of the service asks the app for something, and the back key goes through its pages first', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000002')
  const pressBack = () => page.evaluate(() => history.back())
  await openTab(page, '我的')
  await page.getByRole('button', { name: '活动' }).first().click()
  const web = frame(page)
  const lit = web.getByRole('button', { name: '今天的灯亮着', disabled: true })
  const light = web.getByRole('button', { name: '点亮今天的灯', disabled: false })
  await light.waitFor()
  // A page that has just come takes no taps.
  await page.locator('[data-new]').waitFor({ state: 'detached' })
  await light.hover()
  // The finger gives the page the focus, so that it asks anew. This answer comes only when the lamp is lit.
  const asked: Route[] = []
  await page.route('**/h5/party/info', (route) => void asked.push(route), { times: 1 })
  await page.mouse.down()
  await expect.poll(() => asked.length).toBe(1)
  const older = await asked[0]!.fetch()
  await page.mouse.up()
  await lit.waitFor()
  await asked[0]!.fulfill({ response: older })
  await ownFrame(page, 'party').evaluate(`app.post('h5/party/info')`)
  expect(await lit.count()).toBe(1)

  await web.getByText('去邀请').click()
  await page.getByRole('heading', { name: '邀请好友' }).waitFor()
  await pressBack()
  await web.getByRole('link', { name: '活动规则' }).click()
  await page.getByRole('heading', { name: '灯会规则' }).waitFor()
  await page.getByRole('button', { name: '返回' }).last().click()
  await web
    .getByRole('button', { name: /的主页$/ })
    .first()
    .click()
  await page.getByRole('button', { name: '聊天', exact: true }).waitFor()
  await pressBack()
  await web.getByText('今天的灯亮着').waitFor()

  await web.getByText('去邀请').click()
  await page.getByRole('heading', { name: '邀请好友' }).waitFor()
  await page.getByRole('button', { name: '关闭' }).click()
  await page.getByRole('button', { name: '设置' }).click()
  await page.getByText('退出登录').waitFor()
  await pressBack()
  await page.getByText('陈屿').waitFor()
  expect(place.errors).toEqual([])
})

test('the earnings page knows what has happened meanwhile, and speaks Chinese when the line is cut', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000001')
  const { world, faults } = place.service
  const me = world.personByPhone('13800000001') ?? expect.fail()
  me.realName = false
  const earn = (cash: number) => world.ledger.add(me.id, '礼物收益', { cash })
  earn(6000 - world.ledger.cashOf(me.id))
  const LOST = '网络连接失败，请稍后再试'

  await openTab(page, '我的')
  await page.route('**/api/h5/**', (route) => route.abort())
  await page.getByRole('button', { name: '收益', exact: true }).click()
  const web = frame(page)
  await web.getByText(LOST).waitFor()
  await page.unroute('**/api/h5/**')
  // A page that has just come takes no taps.
  await page.locator('[data-new]').waitFor({ state: 'detached' })
  await web.getByRole('button', { name: '去认证' }).click()
  await page.getByRole('heading', { name: '实名认证' }).waitFor()
  await expect.poll(() => page.locator('iframe').isVisible()).toBe(false)
  me.realName = true
  await page.goBack()
  // A page that was covered for an instant only may not have noticed it. The next touch tells it that somebody is there.
  const isDone = async () => {
    await ownFrame(page, 'income').evaluate(`dispatchEvent(new Event('focus'))`)
    return web.getByRole('button', { name: '已完成', disabled: true }).isVisible()
  }
  await expect.poll(isDone).toBe(true)

  const withdraw = async (answer: string) =>
    Promise.all([
      web.getByText(answer).waitFor(),
      web.getByRole('button', { name: '全部提现', disabled: false }).click(),
    ])
  const PATH = 'h5/income/withdraw'
  faults.next(PATH, { code: 400, message: '提现维护中' })
  await withdraw('提现维护中')
  earn(100)
  faults.next(PATH, { code: 400, message: '收益有变化' })
  await withdraw('收益有变化')
  await web.getByText('¥61.00', { exact: true }).waitFor()
  faults.next(PATH, { broken: 'status' })
  await withdraw('¥61.00已提交')
  await web.getByText('¥0.00', { exact: true }).waitFor()
  expect(world.ledger.cashOf(me.id)).toBe(0)

  const failures = []
  for (const fault of [
    { broken: 'status' },
    { broken: 'empty' },
    { broken: 'cut' },
    { code: 501, message: '系统维护中' },
  ] as const) {
    faults.next('h5/income', fault)
    failures.push(
      await ownFrame(page, 'income').evaluate(`app.post('h5/income').catch(({ message }) => message)`),
    )
  }
  expect(failures).toEqual([LOST, LOST, LOST, '系统维护中'])
  expect(place.errors).toEqual([])
})

test('earnings that have changed meanwhile are shown before they are exchanged, and a lost answer hides no membership', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000003')
  await openTab(page, '我的')
  const { world, faults } = place.service
  const me = world.personByPhone('13800000003') ?? expect.fail()
  const earn = (cash: number) => world.ledger.add(me.id, '礼物收益', { cash })
  earn(6000 - world.ledger.cashOf(me.id))

  await openWebPage(page, `${place.service.url}web/exchange.html`)
  const web = frame(page)
  await web.getByText('¥60.00', { exact: true }).waitFor()
  earn(100)
  const exchange = web.getByRole('button', { name: '收益兑换' })
  await Promise.all([web.getByText('收益有变化').waitFor(), exchange.click()])
  await web.getByText('¥61.00', { exact: true }).waitFor()
  for (let turn = 0; turn < 2; turn++) faults.next('h5/vip/exchange/pay', { broken: 'status' })
  await Promise.all([web.getByText('网络连接失败').waitFor(), exchange.click()])
  await web.getByText('¥31.00', { exact: true }).waitFor()
  await exchange.click()
  await web.getByRole('dialog', { name: '兑换成功' }).waitFor()
  expect([me.vip, world.ledger.cashOf(me.id)]).toEqual([true, 3100])
})

test('a page of anybody else gets no bridge, stays in its frame and stands under a bar', async () => {
  const page = await place.loggedIn('13800000001')
  const context = page.context()
  await strangers(context)
  await page.getByRole('article').first().waitFor()
  const service = `${place.service.url}web`
  for (const [what, url] of [
    ['opened', `${STRANGER}/?nav=h`],
    ['that never ends loading', `${STRANGER}/endless?nav=h`],
    ['redirected to', `${service}/redirected.html?nav=h`],
    ['reached from a page of the service', `${service}/leaving.html?nav=h`],
  ] as const) {
    await openWebPage(page, url)
    await frame(page).getByRole('heading', { name: 'stranger' }).waitFor()
    await page.getByText('外部网页，').waitFor()
    expect(await frame(page).locator('output').textContent(), what).toBe('nothing')
    await page.getByRole('button', { name: '关闭' }).waitFor()
    expect([page.url().startsWith(place.service.url), context.pages().length], what).toEqual([true, 1])
  }

  await openWebPage(page, `${service}/holding.html`, 'given')
  await page.getByRole('heading', { name: 'ours' }).waitFor()
  expect(await frame(page).frameLocator('iframe').locator('output').textContent()).toBe('nothing')

  for (const link of ['javascript', 'data', 'intent']) {
    await openWebPage(page, `${STRANGER}/${link}`)
    await frame(page).getByRole('link').click()
    await page.getByText('外部网页，').or(page.getByText('该网页无法在应用内打开')).first().waitFor()
    expect([await page.title(), page.url().startsWith(place.service.url)], link).toEqual(['暖屿', true])
  }
  expect(context.pages()).toHaveLength(1)
})

test('a web page that leads to the app leads back to it, and none of the settings in its address counts', async () => {
  const page = await place.loggedIn('13800000003')
  const isMainPage = () => expect.poll(() => new URL(page.url()).pathname).toBe('/')
  await page.getByRole('article').first().waitFor()
  await openWebPage(page, `${place.service.url}?profile=gone&edition=nolo`)
  await page.getByRole('article').first().waitFor()
  await isMainPage()
  await openWebPage(page, `${place.service.url}web/join.html`)
  await frame(page).getByText('打开暖屿').click()
  await isMainPage()
  expect(await page.evaluate(() => sessionStorage.getItem('host.profile'))).toBeNull()
  await page.reload()
  await page.getByRole('article').first().waitFor()
})

test('what a web page plays stops under another page, and the page comes back as it was left', async () => {
  const page = await place.loggedIn('13800000003')
  const address = `${place.service.url}web/music.html`
  const body = `<audio loop autoplay src="/assets/sounds/ring.mp3"></audio><p style="height: 5000px">music</p>`
  await page.context().route(address, (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.getByRole('article').first().waitFor()
  await openWebPage(page, address)
  await frame(page).getByText('music').waitFor()
  const web = page.frames().find((one) => one.url() === address) ?? expect.fail('no frame')
  const isSilent = () => web.evaluate(() => document.querySelector('audio')?.paused)
  await expect.poll(isSilent).toBe(false)
  await web.evaluate(
    (call) => {
      scrollTo(0, 700)
      prompt(`__mirvane_bridge__:${call}`)
    },
    JSON.stringify({
      handler: 'perFormAppAction',
      args: [{ action: 'openUserHomepage', param: { userId: 10_002 } }],
    }),
  )
  await page.getByRole('button', { name: '聊天', exact: true }).waitFor()
  await expect.poll(isSilent).toBe(true)
  await page.evaluate(() => history.back())
  await frame(page).getByText('music').waitFor()
  expect([await web.evaluate(() => scrollY), await isSilent()]).toEqual([700, true])
})

test('a web page hears nothing of what is typed in a page above it', async () => {
  const page = await place.loggedIn('13800000004')
  const body = `<input><script>setInterval(() => document.querySelector('input').focus(), 200)</script>`
  await page.context().route(`${STRANGER}/`, (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.getByRole('article').first().waitFor()
  await openWebPage(page, `${STRANGER}/`)
  await frame(page).getByRole('textbox').waitFor()
  // The notice of a message goes by itself after some seconds, so a missed one is sent again.
  await vi.waitFor(async () => {
    place.service.world.im.send({ from: 10_002, to: 10_904, content: '在忙吗？' })
    await page.getByRole('button', { name: '在忙吗？' }).click({ timeout: 5000 })
  }, 45_000)
  const words = page.getByRole('textbox', { name: '消息' })
  await words.waitFor()
  await expect.poll(() => page.locator('iframe').isVisible()).toBe(false)
  await words.click()
  await page.keyboard.type('good evening', { delay: 50 })
  await expect.poll(() => words.inputValue()).toBe('good evening')
})
