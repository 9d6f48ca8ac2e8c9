import type {} from './pages/fatePoster'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

/** The posters of the fate calculation are drawn as they will be shared. */
export const run = (): Promise<Figure[]> =>
  withBenchPage('fatePoster', async (page) => {
    const longest = await longestTask(page, async () => {
      if (!(await page.evaluate(() => window.drawPosters()))) throw new Error('There is no poster')
    })
    return [{ name: 'Longest task while two posters are drawn', value: longest, unit: 'ms', limit: 50 }]
  })
