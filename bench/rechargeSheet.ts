import type {} from './pages/rechargeSheet'
import type { Figure } from './tools/Figure'
import { inTurns } from './tools/inTurns'
import { withBenchPage } from './tools/openBenchPage'

/** Measures whether packages that were loaded before appear together with the sheet. */
export async function run(): Promise<Figure[]> {
  return withBenchPage('rechargeSheet', async (page) => {
    const open = (kind: 'empty' | 'coins') => () => page.evaluate((one) => window.openSheetFor(one), kind)
    await open('coins')()
    const { empty, coins } = await inTurns(15, { empty: open('empty'), coins: open('coins') })
    return [
      {
        name: 'The packages of the coin sheet, opened again, against an empty sheet',
        value: coins / empty,
        unit: 'times as late',
        limit: 1.3,
      },
    ]
  })
}
