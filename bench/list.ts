import type {} from './pages/longList'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

/** Measures a list of 10,000 rows while it is scrolled in a real browser. */
export async function run(): Promise<Figure[]> {
  return withBenchPage('longList', async (page) => {
    await page.waitForSelector('[data-row]')
    let rows = 0
    const longest = await longestTask(page, async () => {
      rows = await page.evaluate(() => window.scrollFast())
    })
    return [
      { name: 'Rows in the document, of 10,000', value: rows, unit: 'rows', limit: 60 },
      { name: 'Longest task while scrolling them', value: longest, unit: 'ms', limit: 50 },
    ]
  })
}
