import type {} from './pages/chat'
import type {} from './pages/messageLists'
import type { Figure } from './tools/Figure'
import { median } from './tools/inTurns'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

const FRAME_MS = 50

/** Measures the chat, with its real state over an engine in memory, and its list beside as many plain rows. */
export async function run(): Promise<Figure[]> {
  return [...(await measureChat()), ...(await compareLists())]
}

const measureChat = () =>
  withBenchPage('chat', async (page): Promise<Figure[]> => {
    const open = (count: number) => page.evaluate((stored) => window.chatMeasures.open(stored), count)
    const short: number[] = []
    const long: number[] = []
    for (let turn = 0; turn < 11; turn++) {
      short.push(await open(20))
      long.push(await open(10_000))
    }
    await open(10_000)
    const scrolling = await longestTask(page, async () => {
      const scrolled = await page.evaluate(() => window.chatMeasures.scrollToOldest())
      if (scrolled !== 10_000) throw new Error(`Only ${scrolled} messages came`)
    })
    await open(200)
    const sending = await page.evaluate(() => window.chatMeasures.send())
    const flood = await longestTask(page, () => page.evaluate(() => window.chatMeasures.typeInFlood()))
    return [
      {
        name: 'Opening a chat with 10,000 messages, against one with 20',
        value: median(long) / median(short),
        unit: 'times',
        limit: 2,
      },
      {
        name: 'Longest work at a time on the way to the oldest',
        value: scrolling,
        unit: 'ms',
        limit: FRAME_MS,
      },
      { name: 'A sent text stands in the list', value: sending, unit: 'frames', limit: 1 },
      {
        name: 'Longest work at a time while 50 messages a second arrive and one types',
        value: flood,
        unit: 'ms',
        limit: FRAME_MS,
      },
    ]
  })

const compareLists = () =>
  withBenchPage('messageLists', async (page): Promise<Figure[]> => {
    const times = { own: [] as number[], plain: [] as number[] }
    const draws = { own: [] as number[], plain: [] as number[] }
    for (let turn = 0; turn < 7; turn++) {
      for (const list of ['own', 'plain'] as const) {
        const { draw, scroll } = await page.evaluate((name) => window.drawAndScroll(name), list)
        draws[list].push(draw)
        times[list].push(draw + scroll)
      }
    }
    return [
      {
        name: 'Drawing 1,000 mixed messages, against plain rows',
        value: median(draws.own) / median(draws.plain),
        unit: 'times',
        limit: 1,
      },
      {
        name: 'Drawing and scrolling them, against the same',
        value: median(times.own) / median(times.plain),
        unit: 'times',
        limit: 1.5,
      },
    ]
  })
