import type {} from './pages/fatePoster'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

/** Measures the drawing of the fate calculation's posters, as they are shared. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('fatePoster', async (page) => {
    const longest = await longestTask(page, async () => {
      if (!(await page.evaluate(() => window.drawPosters()))) throw new Error('There is no poster')
    })
    return [{ name: 'Longest task while two posters are drawn', value: longest, unit: 'ms', limit: 50 }]
  })
