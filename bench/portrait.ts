import type {} from './pages/portrait'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

/** Measures how a photo of twelve megapixels becomes a portrait. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('portrait', async (page) => {
    await page.evaluate(() => window.takePhoto())
    const longest = await longestTask(page, async () => {
      if (!(await page.evaluate(() => window.preparePortrait()))) throw new Error('There is no portrait')
    })
    return [{ name: 'Longest task while a photo becomes a portrait', value: longest, unit: 'ms', limit: 50 }]
  })
