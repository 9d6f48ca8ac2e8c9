import type { Page } from 'playwright-core'

export interface Memory {
  readonly heap: number
  readonly listeners: number
  readonly elements: number
}

/** What a page keeps, after everything that it no longer needs has been thrown away. */
export async function memoryOf(page: Page): Promise<Memory> {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Performance.enable')
  // What is thrown away frees what it has held only the next time.
  for (let turn = 0; turn < 3; turn++) await devTools.send('HeapProfiler.collectGarbage')
  const { metrics } = await devTools.send('Performance.getMetrics')
  await devTools.detach()
  const valueOf = (metric: string) => metrics.find(({ name }) => name === metric)?.value ?? 0
  const [heap, listeners] = [valueOf('JSHeapUsedSize'), valueOf('JSEventListeners')]
  return { heap, listeners, elements: await page.locator('*').count() }
}
