import { fileURLToPath } from 'node:url'
import type { BrowserContext } from 'playwright-core'
import { slowDown } from './slowDown'

declare global {
  interface Window {
    /** When the wanted element was painted, as `timeOfPaint.js` gives it. */
    timeOfWanted: Promise<number>
  }
}

/** Opens the app anew on a phone. Gives the time until an element is painted, and how much was loaded in all. */
export async function startApp(phone: BrowserContext, url: string, wanted: string) {
  const page = await phone.newPage()
  await slowDown(page)
  const devTools = await phone.newCDPSession(page)
  await devTools.send('Network.enable')
  let bytes = 0
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength
  })
  await page.addInitScript({ path: fileURLToPath(new URL('./timeOfPaint.js', import.meta.url)) })
  await page.addInitScript(`timeOfWanted = timeOfPaint(${JSON.stringify(wanted)})`)
  await page.goto(url, { waitUntil: 'commit' })
  const ms = await page.evaluate(() => window.timeOfWanted)
  await page.waitForLoadState('networkidle')
  await page.close()
  return { ms, bytes }
}
