import type { BrowserContext } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { closeCalendar, otherApp, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

/**
 * A phone whose browser takes for the user's doing only what follows a tap at once, in the same page, as Safari does:
 * no answer of the system, the disk or the line may come between.
 */
async function iPhone(): Promise<BrowserContext> {
  const phone = await place.phone()
  await phone.addInitScript(() => {
    Object.defineProperties(navigator, {
      userAgent: {
        value: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) Version/17.5 Safari/604.1',
      },
      vendor: { value: 'Apple Computer, Inc.' },
    })
    let isTap = false
    const tapped = ({ isTrusted }: Event) => {
      isTap = isTrusted
      setTimeout(() => {
        isTap = false
      })
    }
    addEventListener('click', tapped, { capture: true })
    const { click } = HTMLElement.prototype
    HTMLInputElement.prototype.click = function () {
      if (isTap || this.type !== 'file') click.call(this)
    }
    const { open } = window
    window.open = (...target) => (isTap ? open(...target) : null)
    const { writeText } = Clipboard.prototype
    Clipboard.prototype.writeText = function (text) {
      return isTap
        ? writeText.call(this, text)
        : Promise.reject(new DOMException('No tap', 'NotAllowedError'))
    }
    document.execCommand = () => false
  })
  return phone
}

test('on an iPhone a tap still counts after the app has asked the system or the disk for something', async () => {
  const page = await place.start(await iPhone())
  await page.getByRole('button', { name: '手机号登录' }).click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  const carrier = otherApp(page, '本机号码登录')
  await carrier.getByLabel('同意协议').check()
  await carrier.getByRole('button', { name: '一键登录' }).click()
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  await page.getByRole('button', { name: '陈屿的主页' }).click()
  await page.getByRole('button', { name: '聊天', exact: true }).click()
  await closeCalendar(page)
  await page.getByRole('button', { name: '发图片' }).click()
  const [camera] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: '拍照' }).click(),
  ])
  await camera.setFiles('public/assets/images/common/splash.png')
  await page.getByRole('log').getByRole('button', { name: '查看图片' }).waitFor()

  const webPage = async (name: string) => {
    const { url } = place.service
    await page.goto(`${url}webview?url=${encodeURIComponent(`${url}web/${name}`)}`)
    return page.frameLocator('iframe').first()
  }
  await (await webPage('party.html')).getByRole('button', { name: '去分享' }).click()
  await page.getByRole('button', { name: '复制口令' }).click()
  await page.getByRole('heading', { name: '口令复制成功' }).waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/#LAMP\d+#/)

  const actions = await webPage('actions.html')
  await actions.getByRole('button', { name: /^openUrlByBrowser/ }).waitFor()
  // The end of a long host tells who owns it.
  const url = `https://www.${'warmisle'.repeat(7)}.stranger.example/`
  await actions
    .locator('body')
    .evaluate((_, url) => Reflect.get(window, 'app').act('openUrlByBrowser', { url }), url)
  const question = page.getByRole('dialog').filter({ hasText: 'stranger.example' })
  await question.waitFor()
  expect(await question.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  await question.press('Escape')

  await actions.getByRole('button', { name: /^openUrlByBrowser/ }).click()
  const [opened] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: '打开', exact: true }).click(),
  ])
  expect(opened.url()).toContain('/web/party.html')
  expect(place.errors).toEqual([])
})

test('an iPhone that lies on its side leaves the letters as they are, and has no menu for the picture in a button', async () => {
  const page = await place.open(await place.phone())
  const styles = await page.evaluate(async () => {
    const links = [...document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')]
    return Promise.all(links.map(async ({ href }) => (await fetch(href)).text()))
  })
  expect(styles.join()).toContain('-webkit-text-size-adjust:100%')
  expect(styles.join()).toMatch(/button\{[^}]*-webkit-touch-callout:none/)
})
