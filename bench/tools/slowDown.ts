import type { Page } from 'playwright-core'

/** How many times slower than this machine a phone is. */
const SLOWER = 4

/** Makes a page's processor as slow as a phone's, or as fast as this machine's again. */
export async function slowDown(page: Page, rate = SLOWER): Promise<void> {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate })
}
