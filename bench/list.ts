import type {} from './pages/longList'
import { withBenchPage } from './pages/openBenchPage'

/** Scrolls through 10,000 rows in a real browser. */
export async function run(): Promise<{ name: string; value: number; unit: string; limit: number }[]> {
  return withBenchPage('longList', async (page) => {
    await page.waitForSelector('[data-row]')
    const { rows, frames } = await page.evaluate(() => window.measure())
    frames.sort((a, b) => a - b)
    return [
      { name: 'Rows in the document, of 10,000', value: rows, unit: 'rows', limit: 60 },
      { name: 'Longest frame while scrolling them', value: frames.at(-1) ?? 0, unit: 'ms', limit: 50 },
    ]
  })
}
