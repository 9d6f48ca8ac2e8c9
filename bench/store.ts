import type {} from './pages/store'
import type { Figure } from './tools/Figure'
import { inTurns } from './tools/inTurns'
import { withBenchPage } from './tools/openBenchPage'

/** Measures the store of messages in a long chat, beside a short one. */
export const run = () =>
  withBenchPage('store', async (page): Promise<Figure[]> => {
    await page.evaluate(() => window.fillStore('short', 20))
    await page.evaluate(() => window.fillStore('long', 10_000))
    const { short, long } = await inTurns(31, {
      short: () => page.evaluate(() => window.sendAgain('short')),
      long: () => page.evaluate(() => window.sendAgain('long')),
    })
    return [
      {
        name: 'Storing that a message is sent again, in a chat with 10,000 messages against one with 20',
        value: long / short,
        unit: 'times',
        limit: 2,
      },
    ]
  })
