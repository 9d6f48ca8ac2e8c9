import { logIn, openTab, Place } from '../e2e/Place'
import type { Figure } from './tools/Figure'
import { tasksDuring } from './tools/longestTask'

const TABS = ['交友', '动态', '音频', '消息', '我的']
const UNTOUCHED_MS = 20_000
const SECONDS = 5

/** Measures how busy the main page is while nobody touches the phone. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const page = await place.start(await place.phone({ located: true }))
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    await logIn(page, '13800000001')
    await page.getByRole('article').first().waitFor()
    const figures: Figure[] = []
    for (const tab of TABS) {
      await openTab(page, tab)
      await page.waitForTimeout(UNTOUCHED_MS)
      const tasks = await tasksDuring(page, () => page.waitForTimeout(SECONDS * 1000))
      figures.push({
        name: `Work on ${tab}, ${UNTOUCHED_MS / 1000} s after the last touch`,
        value: tasks.reduce((sum, ms) => sum + ms, 0) / SECONDS,
        unit: 'ms a second',
        limit: 20,
      })
    }
    return figures
  } finally {
    await place.close()
  }
}
