import type { Locator, Page } from 'playwright-core'
import { logIn, type Place } from './Place'

declare global {
  interface HTMLMediaElement {
    captureStream(): MediaStream
  }
  interface Window {
    /** Whatever plays without being a part of the page. */
    playing: HTMLMediaElement[]
    /** Of the microphone and the camera. */
    tracks: MediaStreamTrack[]
    /** For how long nothing has changed in what is watched. */
    deadMs: () => number
  }
}

/** A phone on which somebody has logged in who can pay, and of which we can tell what it plays and records. */
export async function callPhone(place: Place, number: string): Promise<Page> {
  const { world } = place.service
  world.ledger.add(world.personByPhone(number)?.id ?? 0, '充值', { coins: 5000 })
  const phone = await place.phone({ located: true, deviceScaleFactor: 1 })
  await phone.addInitScript(() => {
    window.playing = []
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      window.playing.push(this)
      return play.call(this)
    }
    window.tracks = []
    const { getUserMedia } = MediaDevices.prototype
    MediaDevices.prototype.getUserMedia = async function (wanted) {
      const stream = await getUserMedia.call(this, wanted)
      window.tracks.push(...stream.getTracks())
      return stream
    }
  })
  const page = await place.start(phone)
  await logIn(page, number)
  await page.getByRole('article').first().waitFor()
  return page
}

export const callPage = (page: Page): Locator => page.locator('[data-page="/phone-call"]')

/** From somebody's page, which is opened first, to the price of a call. */
export async function askForPrice(place: Place, page: Page, userId: number): Promise<Locator> {
  await page.goto(`${place.service.url}personal-home/${userId}`)
  await page.getByRole('button', { name: '视频通话' }).click()
  return page.getByRole('dialog', { name: '通话价格' }).getByRole('button', { name: /视频通话/ })
}

export async function placeCall(place: Place, page: Page, userId: number): Promise<void> {
  await (await askForPrice(place, page, userId)).click()
}

export const accept = (page: Page): Locator =>
  page.getByRole('alertdialog').getByRole('button', { name: '接听' })

/** Waits until the other party's picture moves; `false`: until it has stood still for some seconds. */
export const sees = (page: Page, moving = true): Promise<void> => until(page, watchPicture, moving)

/** Waits until the other party is heard; `false`: until he has been quiet for some seconds. */
export const hears = (page: Page, sound = true): Promise<void> => until(page, listen, sound)

/** Waits until nobody uses the microphone or the camera. */
export async function isAlone(page: Page): Promise<void> {
  const off = await page.waitForFunction(() => window.tracks.every((track) => track.readyState === 'ended'))
  await off.dispose()
}

async function until(page: Page, measure: () => void, alive: boolean): Promise<void> {
  await page.evaluate(measure)
  const seen = await page.waitForFunction((alive) => {
    const ms = window.deadMs()
    return alive ? ms === 0 : ms > 3000
  }, alive)
  await seen.dispose()
}

function watchPicture(): void {
  const context = new OffscreenCanvas(32, 32).getContext('2d', { willReadFrequently: true })
  let last = ''
  let changedAt = performance.now()
  window.deadMs = () => {
    const video = document.querySelector<HTMLVideoElement>('[aria-label="对方的画面"] video')
    if (!video?.videoWidth || !context) return 1
    context.drawImage(video, 0, 0, 32, 32)
    const picture = String(context.getImageData(0, 0, 32, 32).data)
    const isNew = last !== '' && picture !== last
    last = picture
    if (isNew) changedAt = performance.now()
    return isNew ? 0 : performance.now() - changedAt
  }
}

/** The pretended microphone of the other party gives a short sound each second; companions answer with a file. */
function listen(): void {
  let meter: AnalyserNode | null = null
  let heardAt = performance.now()
  /** Nobody may speak yet. */
  const findVoice = () => {
    const streams = window.playing.map((element) =>
      element.srcObject instanceof MediaStream ? element.srcObject : element.captureStream(),
    )
    const stream = streams.findLast((one) => one.getAudioTracks().length > 0)
    if (!stream) return null
    const context = new AudioContext()
    const analyser = context.createAnalyser()
    context.createMediaStreamSource(stream).connect(analyser)
    return analyser
  }
  window.deadMs = () => {
    meter ??= findVoice()
    const wave = new Float32Array(meter?.fftSize ?? 0)
    meter?.getFloatTimeDomainData(wave)
    const isHeard = wave.some((value) => Math.abs(value) > 0.01)
    if (isHeard) heardAt = performance.now()
    return isHeard ? 0 : performance.now() - heardAt
  }
}
