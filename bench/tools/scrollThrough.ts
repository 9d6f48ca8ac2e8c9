import type { Page } from 'playwright-core'
import { longestTask } from './longestTask'
import { slowDown } from './slowDown'

/**
 * The phone on which lists are measured. With so many dots it scrolls a list without drawing it again, as all phones
 * do; more dots would only cost this machine, which draws without a graphics card. Its photos come from another address
 * than the app, as real ones do.
 */
export const phoneOfLists = { deviceScaleFactor: 1.5, hasForeignPictures: true }

const ROUNDS = 2

interface Stretches {
  readonly count: number
  /** The longest time that a task may take, in ms. */
  readonly limit: number
  /** Opens the list anew. No mouse may have been over the page: the browser would look for what lies under it. */
  open(): Promise<void>
  /** Scrolls to the end of the stretch with this number; the first is 1. */
  pass(stretch: number): Promise<unknown>
}

/**
 * Gives the longest task while a list goes by on a phone's processor, in ms. Other programs can make a task longer,
 * never shorter, and what the app causes comes again: so each stretch above the limit is passed once more, and the
 * shorter time counts.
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
