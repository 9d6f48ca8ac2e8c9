import type { Page } from 'playwright-core'
import { longestTask } from './longestTask'
import { slowDown } from './slowDown'

/**
 * Screens with so many dots are scrolled without being drawn again, as those of all phones. More would only cost this
 * machine, which draws without a graphics card. The photos stand at another address than the app, as real ones do.
 */
export const phoneOfLists = { deviceScaleFactor: 1.5, hasForeignPictures: true }

const ROUNDS = 2

interface Stretches {
  readonly count: number
  /** In ms. */
  readonly limit: number
  /** Opens the list anew. No mouse may have been over the page: the browser would look for what lies under it. */
  open(): Promise<void>
  /** Scrolls on to the end of this one, from 1 on. */
  pass(stretch: number): Promise<unknown>
}

/**
 * The longest task while a list goes by on a phone's processor, in ms. Other programs can only make a task longer, and
 * what the app causes comes back: stretches above the limit are passed once more, and the shorter time counts.
 */
export async function scrollThrough(page: Page, { count, limit, open, pass }: Stretches): Promise<number> {
  const longest = Array<number>(count).fill(Number.POSITIVE_INFINITY)
  for (let round = 0; round < ROUNDS && Math.max(...longest) > limit; round++) {
    await open()
    for (const [index, before] of longest.entries()) {
      const scroll = () => pass(index + 1)
      if (before <= limit) {
        await scroll()
        continue
      }
      await slowDown(page)
      longest[index] = Math.min(before, await longestTask(page, scroll))
      await slowDown(page, 1)
    }
  }
  return Math.max(...longest)
}
