import { painted } from './afterPaint'
import { sleep } from './signals'

/** The longest wait for what comes first: it may fail, or never be asked for. */
const PATIENCE_MS = 10_000

let first: Promise<unknown> = Promise.resolve()

/** Says what the user waits for on a page that has just opened, such as its first people. */
export function comesFirst(work: Promise<unknown>): void {
  first = Promise.race([work.then(painted), sleep(PATIENCE_MS)])
}

/**
 * Resolves once the user has what they wait for. What only decorates a page is fetched after it: on a slow line they
 * would have to share it.
 */
export const afterFirst = (): Promise<unknown> => first
