import type { BrowserContext } from 'playwright-core'

declare global {
  interface Window {
    /** `timeOfFirst.js` */
    timeOfWanted: Promise<number>
  }
}

/** A phone is so many times slower than this machine. */
const SLOWER = 4

/** Opens the app anew on a phone: the time until an element can be seen, and what was loaded in all. */
export async function startApp(phone: BrowserContext, url: string, wanted: string) {
  const page = await phone.newPage()
  const devTools = await phone.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await devTools.send('Network.enable')
  let bytes = 0
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength
  })
  await page.addInitScript({ path: new URL('./timeOfFirst.js', import.meta.url).pathname })
  await page.addInitScript(`timeOfWanted = timeOfFirst(${JSON.stringify(wanted)})`)
  await page.goto(url, { waitUntil: 'commit' })
  const ms = await page.evaluate(() => window.timeOfWanted)
  await page.waitForLoadState('networkidle')
  await page.close()
  return { ms, bytes }
}
