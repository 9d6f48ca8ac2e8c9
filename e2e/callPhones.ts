import type { Locator, Page } from 'playwright-core'
import { logIn, type Place } from './Place'

declare global {
  interface HTMLMediaElement {
    captureStream(): MediaStream
  }
  interface Window {
    /** All that the page has played, the newest last. */
    voices: Voice[]
    /** The tracks that microphone and camera have given. */
    tracks: MediaStreamTrack[]
    /** Gives for how long the other party's picture has stood still. */
    stillMs: () => number
  }
}

interface Voice {
  element: HTMLMediaElement
  stream: MediaStream
  meter: AnalyserNode | null
  /** When there was a sound last, or when the voice began. */
  heardAt: number
  /** Whether there was a sound since the test has last asked. */
  isHeard: boolean
}

/** Opens a phone with a logged-in user who can pay. The test can tell what the phone plays and records. */
export async function callPhone(place: Place, number: string): Promise<Page> {
  const { world } = place.service
  world.ledger.add(world.personByPhone(number)?.id ?? 0, '充值', { coins: 5000 })
  const phone = await place.phone({ located: true, deviceScaleFactor: 1 })
  await phone.addInitScript(() => {
    window.voices = []
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      const stream = this.srcObject instanceof MediaStream ? this.srcObject : this.captureStream()
      window.voices.push({ element: this, stream, meter: null, heardAt: performance.now(), isHeard: false })
      return play.call(this)
    }
    window.tracks = []
    // A frame with a page of the service has no devices, except over https.
    if (!window.isSecureContext) return
    const { getUserMedia } = MediaDevices.prototype
    MediaDevices.prototype.getUserMedia = async function (wanted) {
      const stream = await getUserMedia.call(this, wanted)
      window.tracks.push(...stream.getTracks())
      return stream
    }
  })
  await phone.addInitScript(listen)
  const page = await place.start(phone)
  await logIn(page, number)
  await page.getByRole('article').first().waitFor()
  return page
}

export const callPage = (page: Page): Locator => page.locator('[data-page="/phone-call"]')

/** Opens a person's home page, and there the prices of a call. Gives the button that calls. */
export async function askForPrice(place: Place, page: Page, userId: number): Promise<Locator> {
  await page.goto(`${place.url}personal-home/${userId}`)
  await page.getByRole('button', { name: '视频通话' }).click()
  return page.getByRole('dialog', { name: '通话价格' }).getByRole('button', { name: /视频通话/ })
}

export async function placeCall(place: Place, page: Page, userId: number): Promise<void> {
  await (await askForPrice(place, page, userId)).click()
}

export const accept = (page: Page): Locator =>
  page.getByRole('alertdialog').getByRole('button', { name: '接听' })

/**
 * Taps buttons at the same moment. One tap may take away the other's button, or lay something over it: then the other
 * finger meets nothing, where Playwright's click would wait for the button to come back.
 */
export async function tapTogether(...buttons: Locator[]): Promise<void> {
  const found = await Promise.all(
    buttons.map(async (button) => {
      // Waits until the button takes taps.
      await button.click({ trial: true })
      return button.elementHandle()
    }),
  )
  const tap = (button: Node) => button.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await Promise.all(found.map((button) => button?.evaluate(tap)))
}

/** Waits until the other party's picture moves, or, with `moving` false, until it has stood still for some seconds. */
export async function sees(page: Page, moving = true): Promise<void> {
  await page.evaluate(watchPicture)
  await until(page, (moving) => (moving ? window.stillMs() === 0 : window.stillMs() > 3000), moving)
}

/**
 * Waits until the newest voice is heard, or was heard since the last look. With `sound` false, waits until it has been
 * quiet for some seconds.
 */
export const hears = (page: Page, sound = true): Promise<void> =>
  until(
    page,
    (sound) => {
      const voice = window.voices.findLast(({ meter }) => meter)
      if (!voice || (sound ? !voice.isHeard : performance.now() - voice.heardAt < 3000)) return false
      voice.isHeard = false
      return true
    },
    sound,
  )

/** Pauses all that the page plays, as the system does for another app's sound. */
export const pauseAll = (page: Page): Promise<void> =>
  page.evaluate(() => {
    for (const { element } of window.voices) element.pause()
    for (const picture of document.querySelectorAll('video')) picture.pause()
  })

/** Waits until nothing that the page plays is paused. */
export const playsAll = (page: Page): Promise<void> =>
  until(
    page,
    () =>
      [...window.voices.map(({ element }) => element), ...document.querySelectorAll('video')].every(
        (element) => !element.paused || element.ended || !(element.srcObject || element.src),
      ),
    true,
  )

/** Waits until the page uses neither microphone nor camera. */
export const isAlone = (page: Page): Promise<void> =>
  until(page, () => window.tracks.every((track) => track.readyState === 'ended'), true)

/**
 * Waits until `check` gives true. The page looks ten times a second: to look in each frame would cost more than the
 * call itself.
 */
async function until(page: Page, check: (wanted: boolean) => boolean, wanted: boolean): Promise<void> {
  const seen = await page.waitForFunction(check, wanted, { polling: 100 })
  await seen.dispose()
}

function watchPicture(): void {
  const context = new OffscreenCanvas(32, 32).getContext('2d', { willReadFrequently: true })
  let last = ''
  let changedAt = performance.now()
  window.stillMs = () => {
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

/** Listens to all that the page plays. The pretended microphone gives a short sound each second. */
function listen(): void {
  let context: AudioContext | null = null
  const meterOf = (stream: MediaStream): AnalyserNode | null => {
    if (stream.getAudioTracks().length === 0) return null
    context ??= new AudioContext()
    // Each look covers more than the last half second, so that no short sound is missed.
    const meter = new AnalyserNode(context, { fftSize: 32_768 })
    context.createMediaStreamSource(stream).connect(meter)
    return meter
  }
  const wave = new Float32Array(32_768)
  setInterval(() => {
    for (const voice of window.voices) {
      voice.meter ??= meterOf(voice.stream)
      voice.meter?.getFloatTimeDomainData(wave)
      if (!voice.meter || !wave.some((value) => Math.abs(value) > 0.01)) continue
      voice.heardAt = performance.now()
      voice.isHeard = true
    }
  }, 200)
}
