import { portrait } from '../art/people/portrait'
import { makeFilm } from '../service/people/makeFilm'
import type {} from './pages/videoList'
import type { Figure } from './tools/Figure'
import { median } from './tools/inTurns'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

const RUNS = 25

/** Measures a list of 100 films, each of which plays when its turn comes. */
export async function run(): Promise<Figure[]> {
  const film = Buffer.from(await makeFilm(1, (at) => portrait(1, { sex: 'Female', at })))
  return withBenchPage('videoList', async (page) => {
    await page.route('**/film.mp4?*', (route) => route.fulfill({ contentType: 'video/mp4', body: film }))
    const ratios: number[] = []
    for (let run = 0; run < RUNS; run++) {
      const ours = await page.evaluate(() => window.timeOfFilm())
      ratios.push(ours / (await page.evaluate(() => window.timeOfBareFilm())))
    }
    const before = await memory()
    let players = 0
    const longest = await longestTask(page, async () => {
      players = await page.evaluate(() => window.scrollPast())
    })
    const after = await memory()
    return [
      {
        name: 'First picture of a film',
        value: median(ratios),
        unit: 'times as late as a bare one',
        limit: 1.3,
      },
      { name: 'Players at a time, past 100 films', value: players, unit: 'players', limit: 2 },
      { name: 'Longest task meanwhile', value: longest, unit: 'ms', limit: 50 },
      { name: 'Memory kept afterwards', value: after - before, unit: 'MB', limit: 5 },
    ]

    async function memory(): Promise<number> {
      const devTools = await page.context().newCDPSession(page)
      await devTools.send('HeapProfiler.collectGarbage')
      const { usedSize } = await devTools.send('Runtime.getHeapUsage')
      await devTools.detach()
      return usedSize / 1e6
    }
  })
}
