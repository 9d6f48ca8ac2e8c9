import type { Page } from 'playwright-core'
import { logIn, openTab, Place } from '../e2e/Place'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'

/** How many pictures the camera gives in a second. */
const PICTURES = 15
const SECONDS = 6

/** Measures the mirror of the beauty settings, with smoothing and whitening at their strongest. */
export async function run(): Promise<Figure[]> {
  const place = await Place.open()
  try {
    const page = await place.start(await place.phone({ deviceScaleFactor: 1, located: true }))
    await logIn(page, '13800000001')
    await openTab(page, '我的')
    await page.getByText('设置', { exact: true }).click()
    await page.getByText('美颜设置').click()
    for (const effect of ['美白', '磨皮']) {
      await page.getByRole('button', { name: effect }).click()
      await page.getByRole('slider', { name: effect }).fill('1')
    }
    await picturesIn(1, page)
    let pictures = 0
    const longest = await longestTask(page, async () => {
      pictures = await picturesIn(SECONDS, page)
    })
    const missing = Math.max(0, PICTURES - pictures / SECONDS)
    return [
      { name: `Beautified pictures missing from ${PICTURES}`, value: missing, unit: 'a second', limit: 0.5 },
      { name: 'Longest task of the page meanwhile', value: longest, unit: 'ms', limit: 50 },
    ]
  } finally {
    await place.close()
  }
}

/** How many pictures are shown in so many seconds. */
const picturesIn = (seconds: number, page: Page): Promise<number> =>
  page.locator('video').evaluate(async (video: HTMLVideoElement, seconds) => {
    const frames: VideoFrameCallbackMetadata[] = []
    for (const wait of [0, seconds * 1000]) {
      await new Promise((resolve) => setTimeout(resolve, wait))
      await new Promise<void>((resolve) =>
        video.requestVideoFrameCallback((_, frame) => resolve(void frames.push(frame))),
      )
    }
    const [first, last] = frames as [VideoFrameCallbackMetadata, VideoFrameCallbackMetadata]
    const passed = last.presentationTime - first.presentationTime
    return ((last.presentedFrames - first.presentedFrames) * seconds * 1000) / passed
  }, seconds)
