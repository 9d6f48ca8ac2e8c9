import type { Page } from 'playwright-core'

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** How long the thread itself has worked, in microseconds, whatever else the machine did. */
  tdur?: number
  args: { name?: string }
}

/** Gives the longest time that the page's thread was busy with one task during `work`, in ms. */
export const longestTask = async (page: Page, work: () => Promise<unknown>): Promise<number> =>
  Math.max(...(await tasksDuring(page, work)))

/** Gives how long the page's thread was busy with each task during `work`, in ms. */
export async function tasksDuring(page: Page, work: () => Promise<unknown>): Promise<number[]> {
  const devTools = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  devTools.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])))
  const traceConfig = { includedCategories: ['toplevel'], excludedCategories: ['*'] }
  await devTools.send('Tracing.start', { transferMode: 'ReportEvents', traceConfig })
  await work()
  const complete = new Promise<void>((done) => devTools.once('Tracing.tracingComplete', () => done()))
  await devTools.send('Tracing.end')
  await complete
  await devTools.detach()
  const pageThreads = new Set(
    events
      .filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain')
      .map(({ pid, tid }) => `${pid} ${tid}`),
  )
  const tasks = events.filter(
    ({ name, pid, tid }) => name.endsWith('RunTask') && pageThreads.has(`${pid} ${tid}`),
  )
  if (tasks.length === 0) throw new Error('The browser has traced nothing')
  return tasks.map(({ tdur = 0 }) => tdur / 1000)
}
