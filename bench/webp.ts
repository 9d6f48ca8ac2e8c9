import type {} from './pages/webp'
import type { Figure } from './tools/Figure'
import { tasksDuring } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

const ROUNDS = 5
const PICTURES = 12 * ROUNDS

/** Measures the playing of an animated WebP of 400 by 400. */
export async function run(): Promise<Figure[]> {
  return withBenchPage('webp', async (page) => {
    await page.evaluate(() => window.playWebp(1))
    const tasks = await tasksDuring(page, () => page.evaluate((rounds) => window.playWebp(rounds), ROUNDS))
    const busy = tasks.reduce((sum, ms) => sum + ms, 0)
    return [
      { name: `A picture of an animated WebP, of ${PICTURES}`, value: busy / PICTURES, unit: 'ms', limit: 2 },
    ]
  })
}
