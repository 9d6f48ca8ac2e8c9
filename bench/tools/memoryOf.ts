import type { Page } from 'playwright-core'

/** What a page keeps, after everything that it no longer needs has been thrown away. */
export async function memoryOf(page: Page): Promise<{ heap: number; elements: number }> {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Performance.enable')
  await devTools.send('HeapProfiler.collectGarbage')
  const { metrics } = await devTools.send('Performance.getMetrics')
  await devTools.detach()
  const heap = metrics.find(({ name }) => name === 'JSHeapUsedSize')?.value ?? 0
  return { heap, elements: await page.locator('*').count() }
}
