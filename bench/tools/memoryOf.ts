import type { Page } from 'playwright-core'

export interface Memory {
  readonly heap: number
  readonly listeners: number
  readonly elements: number
}

/** Gives what a page holds after the browser has cleaned up. */
export async function memoryOf(page: Page): Promise<Memory> {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Performance.enable')
  // One cleaning frees an object, and only the next one frees what that object has held.
  for (let turn = 0; turn < 3; turn++) await devTools.send('HeapProfiler.collectGarbage')
  const { metrics } = await devTools.send('Performance.getMetrics')
  await devTools.detach()
  const valueOf = (metric: string) => metrics.find(({ name }) => name === metric)?.value ?? 0
  const [heap, listeners] = [valueOf('JSHeapUsedSize'), valueOf('JSEventListeners')]
  return { heap, listeners, elements: await page.locator('*').count() }
}
