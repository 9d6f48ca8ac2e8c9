import type {} from './pages/storyStart'
import type { Figure } from './tools/Figure'
import { inTurns } from './tools/inTurns'
import { withBenchPage } from './tools/openBenchPage'

const RUNS = 25

/** Measures the time from the wish to hear a story to its first sound. */
export function run(): Promise<Figure[]> {
  return withBenchPage('storyStart', async (page) => {
    await page.route('**/story.mp3?*', (route) => route.fulfill({ path: 'public/assets/sounds/ring.mp3' }))
    const { story, bare } = await inTurns(RUNS, {
      story: () => page.evaluate(() => window.timeOfStory()),
      bare: () => page.evaluate(() => window.timeOfBareSound()),
    })
    return [
      {
        name: 'First sound of a story',
        value: story / bare,
        unit: 'times as late as a bare one',
        limit: 1.3,
      },
    ]
  })
}
