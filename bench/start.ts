import type { BrowserContext } from 'playwright-core'
import { logIn, Place } from '../e2e/Place'
import type { Figure } from './Figure'

const SLOWER = 4
const RUNS = 3

/** From the tap on the app's icon to something to read, on a phone a quarter as fast as this machine. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const first = []
    const later = []
    for (let i = 0; i < RUNS; i++) {
      const phone = await place.phone()
      first.push(await start(phone, place.service.url, '[role="dialog"] button'))
      await phone.close()
    }
    const phone = await place.phone()
    const page = await place.start(phone)
    await logIn(page, '13800000001')
    await page.getByRole('article').first().waitFor()
    await page.close()
    for (let i = 0; i < RUNS; i++) later.push(await start(phone, place.service.url, 'article'))
    return [
      { name: 'First start until the terms can be read', value: best(first, 'ms'), unit: 'ms', limit: 3000 },
      { name: 'Loaded for it', value: best(first, 'bytes') / 1000, unit: 'KB', limit: 400 },
      { name: 'Later start until people are shown', value: best(later, 'ms'), unit: 'ms', limit: 6000 },
    ]
  } finally {
    await place.close()
  }
}

interface Start {
  readonly ms: number
  readonly bytes: number
}

/** The machine may be busy with other things: only the quickest run tells about the app. */
const best = (starts: readonly Start[], what: keyof Start): number =>
  Math.min(...starts.map((start) => start[what]))

async function start(phone: BrowserContext, url: string, wanted: string): Promise<Start> {
  const page = await phone.newPage()
  const devTools = await phone.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await devTools.send('Network.enable')
  let bytes = 0
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength
  })
  await page.goto(url, { waitUntil: 'commit' })
  const ms = await page.evaluate(async (wanted) => {
    while (!document.querySelector(wanted)) await new Promise(requestAnimationFrame)
    // The picture follows the frame in which the element has come.
    await new Promise(requestAnimationFrame)
    return performance.now()
  }, wanted)
  await page.waitForLoadState('networkidle')
  await page.close()
  return { ms, bytes }
}
