import type { BrowserContext, Locator, Page } from 'playwright-core'
import { logIn, type Place } from './Place'

declare global {
  interface Window {
    /** Whatever plays without being a part of the page. */
    playing: HTMLMediaElement[]
    quietMs?: () => number
    lastPicture?: string
  }
}

/** A phone on which somebody has logged in, and of whose sound we can tell how loud it is. */
export async function callPhone(place: Place, number: string, context?: BrowserContext): Promise<Page> {
  const phone = context ?? (await place.phone({ located: true, deviceScaleFactor: 1 }))
  await phone.addInitScript(() => {
    window.playing = []
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      window.playing.push(this)
      return play.call(this)
    }
  })
  const page = await place.start(phone)
  await logIn(page, number)
  await page.getByRole('article').first().waitFor()
  return page
}

export const callPage = (page: Page): Locator => page.locator('[data-page="/phone-call"]')

/** From the home list to somebody's page, and to the price of a call. */
export async function callFromHome(page: Page, nickname: string): Promise<void> {
  await page.getByRole('button', { name: `${nickname}的主页` }).click()
  await page.getByRole('button', { name: '视频通话' }).click()
  await page
    .getByRole('dialog', { name: '通话价格' })
    .getByRole('button', { name: /视频通话/ })
    .click()
}

/** Waits until the other party's picture is there and moves. */
export async function sees(page: Page): Promise<void> {
  const moved = await page.waitForFunction(() => {
    const video = document.querySelector<HTMLVideoElement>('[aria-label="对方的画面"] video')
    const context = new OffscreenCanvas(32, 32).getContext('2d')
    if (!video?.videoWidth || !context) return false
    context.drawImage(video, 0, 0, 32, 32)
    const picture = String(context.getImageData(0, 0, 32, 32).data)
    const before = window.lastPicture
    window.lastPicture = picture
    return before !== undefined && before !== picture
  })
  await moved.dispose()
}

/** Waits until the other party is heard; `false`: not for longer than the pretended microphone is silent by itself. */
export async function hears(page: Page, sound = true): Promise<void> {
  await page.evaluate(listen)
  const heard = await page.waitForFunction(
    (isWanted) => (isWanted ? window.quietMs?.() === 0 : (window.quietMs?.() ?? 0) > 2500),
    sound,
  )
  await heard.dispose()
}

/** Measures from now on for how long the other party has been quiet. */
function listen(): void {
  const streams = window.playing.flatMap(({ srcObject }) =>
    srcObject instanceof MediaStream ? srcObject : [],
  )
  const stream = streams.findLast((one) => one.getAudioTracks().length > 0)
  if (!stream) throw new Error('Nobody speaks')
  const context = new AudioContext()
  const meter = context.createAnalyser()
  context.createMediaStreamSource(stream).connect(meter)
  const wave = new Float32Array(meter.fftSize)
  let heardAt = performance.now()
  window.quietMs = () => {
    meter.getFloatTimeDomainData(wave)
    const isHeard = wave.some((value) => Math.abs(value) > 0.01)
    if (isHeard) heardAt = performance.now()
    return isHeard ? 0 : performance.now() - heardAt
  }
}
