import type { Browser, BrowserContext, Locator, Page } from 'playwright-core'
import { launchBrowser } from '../scripts/browser.mjs'
import { SMS_CODE } from '../service/accounts'
import { type Service, startService } from '../service/startService'

export const PHONE_SCREEN = { width: 390, height: 844 }
/** What an app has of the screen while another one stands above it. */
export const HALF_SCREEN = { width: 412, height: 390 }

/**
 * Whether a journey runs. Measurements have a browser of their own, with phones as sharp as real ones and a camera as
 * fast.
 */
const IN_JOURNEY = Boolean(process.env.VITEST)

/** The browser in which all journeys of a worker run: to start a browser takes as long as some journeys. */
let browserOfJourneys: Browser | undefined

async function openBrowser(): Promise<Browser> {
  if (!IN_JOURNEY) return launchBrowser()
  if (browserOfJourneys?.isConnected()) return browserOfJourneys
  // The worker is given no time to close the browser. When the worker exits by itself, the browser and its files go
  // with it.
  process.once('SIGTERM', () => process.exit())
  browserOfJourneys = await launchBrowser({ light: true, pictures: 5, handleSIGTERM: false })
  return browserOfJourneys
}

/** The phones of all places; a closed one has no pages. */
const phones: BrowserContext[] = []
export const openPages = () => phones.flatMap((phone) => phone.pages())

/** A service with its people, and a browser whose contexts are as many phones. */
export class Place {
  readonly errors: string[] = []
  private readonly phones: BrowserContext[] = []

  private constructor(
    readonly service: Service,
    private readonly browser: Browser,
    /** The address of the app, with a "/" at its end. */
    readonly url = service.url,
  ) {}

  /**
   * Starts a service, and opens a browser or takes the one that `own` gives, which its caller then closes. `url` is the
   * app's address, if the service doesn't bring the app along.
   */
  static async open(own?: (service: Service) => Promise<Browser>, url?: string): Promise<Place> {
    const service = startService({ port: 0, quiet: true })
    const browser = own ? service.then(own) : openBrowser()
    return new Place(...(await Promise.all([service, browser])), url)
  }

  async close(): Promise<void> {
    if (IN_JOURNEY) await this.emptyClipboard()
    // An open phone's films and calls would go on beside the next journey.
    await Promise.all(this.phones.map((phone) => phone.close()))
    if (!IN_JOURNEY) await this.browser.close()
    await this.service.close()
  }

  /**
   * Empties the clipboard, which all phones of a browser share: an invitation in it would open over the pages of the
   * next journey.
   */
  private async emptyClipboard(): Promise<void> {
    const page = await (await this.phone()).newPage()
    await page.goto(`${this.service.url}help`)
    await page.evaluate(() => navigator.clipboard.writeText(''))
  }

  /**
   * Opens a phone that shares nothing with the others. `located` lets it tell its place, which spares the question over
   * the first page. `hasForeignPictures` lets it load pictures of other addresses, which the app does over https only.
   * `hasCard` lets users log in with the number of its card.
   */
  async phone({
    deviceScaleFactor = IN_JOURNEY ? 1 : 2,
    located = false,
    hasForeignPictures = false,
    hasCard = false,
  } = {}): Promise<BrowserContext> {
    const context = await this.browser.newContext({
      viewport: PHONE_SCREEN,
      deviceScaleFactor,
      hasTouch: true,
      ...(hasCard && {
        userAgent: 'Mozilla/5.0 (Linux; Android 14; Pixel 8) Chrome/140.0 Mobile Safari/537.36',
      }),
      locale: 'zh-CN',
      bypassCSP: hasForeignPictures,
      ...(located && { geolocation: { latitude: 39.9, longitude: 116.4 } }),
      permissions: [
        ...['microphone', 'camera', 'notifications', 'clipboard-read', 'clipboard-write'],
        ...(located ? ['geolocation'] : []),
      ],
    })
    context.setDefaultTimeout(90_000)
    this.phones.push(context)
    phones.push(context)
    return context
  }

  /** Opens the app on a phone, with settings such as "?edition=nolo". */
  async open(context: BrowserContext, settings = ''): Promise<Page> {
    const page = await context.newPage()
    retryAborted(page)
    page.on('pageerror', (error) => this.errors.push(String(error)))
    page.on('console', (line) => {
      if (line.text().includes('Content Security Policy')) this.errors.push(line.text())
    })
    await page.goto(this.url + settings)
    return page
  }

  /** Opens the app on a phone and agrees to the terms. */
  async start(context: BrowserContext, settings = ''): Promise<Page> {
    const page = await this.open(context, settings)
    await page.getByRole('button', { name: '同意', exact: true }).click()
    return page
  }

  /** Opens the app on a new phone and logs in. */
  async loggedIn(number: string): Promise<Page> {
    const page = await this.start(await this.phone())
    await logIn(page, number)
    return page
  }
}

/**
 * Opens an address again when the browser gives it up, as it does while the app is still on its way through its
 * history.
 */
function retryAborted(page: Page): void {
  const goTo = page.goto.bind(page)
  page.goto = (url, options) =>
    goTo(url, options).catch((error) => {
      if (!String(error).includes('ERR_ABORTED')) throw error
      return goTo(url, options)
    })
}

/** Asks for the SMS with which a user logs in. */
export async function askForCode(page: Page, number: string): Promise<void> {
  await page.getByRole('button', { name: /^手机号?登录$/ }).click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  await page.getByLabel('手机号', { exact: true }).fill(number)
  await page.getByRole('button', { name: '发送验证码' }).click()
}

export async function logIn(page: Page, number: string, code = SMS_CODE): Promise<void> {
  await askForCode(page, number)
  await page.getByLabel('短信验证码').fill(code)
  await page.getByRole('button', { name: '登录', exact: true }).click()
}

/** Takes microphone and camera away: the browser ends what they record. The page may ask for them again. */
export async function takeDevices(phone: BrowserContext): Promise<void> {
  await phone.clearPermissions()
  // A whole browser, unlike the light one, ends nothing until another permission is given in place of these.
  await phone.grantPermissions(['notifications'])
  await phone.clearPermissions()
}

/** The page of the service that plays another app of the phone, over this app. */
export const otherApp = (page: Page, name: string) => page.frameLocator(`iframe[title="${name}"]`)

/** Opens a tab with the bar at the bottom of the main page. */
export const openTab = (page: Page, name: string): Promise<void> =>
  page
    .getByRole('navigation')
    .getByRole('button')
    .filter({ has: page.getByText(name, { exact: true }) })
    .click()

/**
 * Whether the whole button is in sight; if not, scrolls down a little, as a wheel does. Playwright's own click also
 * reaches what no user can: `await expect.poll(() => scrollsTo(button)).toBe(true)`.
 */
export async function scrollsTo(button: Locator): Promise<boolean> {
  const isThere = await isInSight(button)
  const { mouse } = button.page()
  await mouse.move(HALF_SCREEN.width / 2, HALF_SCREEN.height / 2)
  if (!isThere) await mouse.wheel(0, 100)
  return isThere
}

/** Whether an element is in sight from its top to its bottom, with nothing over it. */
export const isInSight = (element: Locator): Promise<boolean> =>
  element.evaluate((element) => {
    const { x, width, top, bottom } = element.getBoundingClientRect()
    return [top + 2, bottom - 2].every((y) => element.contains(document.elementFromPoint(x + width / 2, y)))
  })

/** The row of the message tab with this text. Elsewhere the page has the text too, for screen readers. */
export const conversation = (page: Page, text: string) => page.locator('[data-conversation]').getByText(text)

/**
 * Opens the chat whose row in the message tab has this text. A key means the row itself; a tap just after the rows have
 * moved means the one that stood there before.
 */
export const openConversation = (page: Page, text: string) =>
  page.locator('[data-conversation] > button').filter({ hasText: text }).press('Enter')

/** Closes the calendar that two close friends see when they open their chat, once a day. */
export const closeCalendar = (page: Page): Promise<void> =>
  page.getByRole('dialog', { name: '打卡日历' }).getByRole('button', { name: '关闭' }).click()

/** Sends a text in the open chat. While messaging is not open yet the text stays in the input: it is sent again. */
export async function write(page: Page, text: string): Promise<void> {
  const input = page.getByRole('textbox', { name: '消息' })
  await input.fill(text)
  do await page.getByRole('button', { name: '发送', exact: true }).click()
  while (await input.inputValue())
}

/**
 * Holds the button of a chat for a short voice message, while something may happen. A busy machine takes its time to open
 * the microphone.
 */
export async function speak(page: Page, meanwhile = async () => {}): Promise<void> {
  await page.getByRole('button', { name: '按住 说话' }).hover()
  await page.mouse.down()
  await page.getByText('手指上滑，取消发送').waitFor()
  await page.waitForTimeout(1500)
  await meanwhile()
  await page.mouse.up()
}

/** Waits for a toast while `act` runs: the toast is gone after two seconds, which is too soon for a look afterwards. */
export const readsToast = (page: Page, text: string, act: Promise<unknown>): Promise<unknown> =>
  Promise.all([page.getByRole('status').getByText(text).first().waitFor(), act])

/** Greets the first person who can be greeted, and opens the chat. */
export async function greet(people: Page | Locator): Promise<void> {
  const page = 'goto' in people ? people : people.page()
  const button = people.getByRole('button', { name: '搭讪', exact: true }).first()
  await button.waitFor()
  // Playwright scrolls on to the next tab when it tries a button of a page that takes no taps yet.
  await page.locator('[data-new]').first().waitFor({ state: 'detached' })
  await button.click()
  await page.getByRole('button', { name: '去聊聊' }).click()
}
