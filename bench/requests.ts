import type { Page } from 'playwright-core'
import { startService } from '../service/startService'
import type {} from './pages/requests'
import type { Figure } from './tools/Figure'
import { withBenchPage } from './tools/openBenchPage'

/** Measures what the app still holds after many requests, once the browser has cleaned up. */
export async function run(): Promise<Figure[]> {
  const service = await startService({ port: 0, quiet: true })
  try {
    return await withBenchPage('requests', async (page) => {
      const send = (count: number) =>
        page.evaluate(([url, times]) => window.sendRequests(url, times), [service.url, count] as const)
      await send(1000)
      const before = await heapSize(page)
      await send(1000)
      const growth = ((await heapSize(page)) - before) / 1000
      return [{ name: 'Memory that 1,000 requests leave behind', value: growth, unit: 'KB', limit: 50 }]
    })
  } finally {
    await service.close()
  }
}

/**
 * Gives how much memory the page's scripts hold, in bytes. The browser's own objects don't count: its debugger keeps
 * every request.
 */
async function heapSize(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page)
  for (let turn = 0; turn < 3; turn++) await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  await session.detach()
  return usedSize
}
