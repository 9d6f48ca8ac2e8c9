import { readFileSync } from 'node:fs'
import type { AxeResults } from 'axe-core'
import type { Page } from 'playwright-core'

const axe = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** Finds what keeps people from using the page who cannot see it, or have only keys. */
export async function accessFaults(page: Page): Promise<string[]> {
  await page.evaluate(axe)
  const faults = await findFaults(page)
  if (faults.length === 0) return []
  // Rows that are being measured have no words for a moment, so only faults that are found twice count.
  const again = await findFaults(page)
  return faults.filter((fault) => again.includes(fault))
}

async function findFaults(page: Page): Promise<string[]> {
  const { violations } = await page.evaluate<AxeResults>('axe.run()')
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 200)}`))
}
