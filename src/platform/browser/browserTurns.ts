import type { Turns } from '../Platform'

const untilAbort = (signal: AbortSignal) =>
  new Promise<void>((end) => {
    if (signal.aborted) end()
    signal.addEventListener('abort', () => end(), { once: true })
  })

/** The last turns of this window, since the browser takes a moment to notice the end of one. */
const ending = new Map<string, Promise<void>>()

/**
 * Turns by the browser's locks. Without locks every window takes each turn at once, as if it were the only one; a
 * browser that forbids storage refuses locks too.
 */
export const browserTurns: Turns = {
  take(name, signal) {
    return new Promise((taken) => {
      const work = () => {
        taken()
        return untilAbort(signal)
      }
      const turn = globalThis.navigator?.locks?.request(name, { signal }, work).catch(() => taken())
      if (!turn) taken()
      signal.addEventListener('abort', () => ending.set(name, turn), { once: true })
    })
  },

  async isTaken(name) {
    await ending.get(name)
    const { held = [] } = (await globalThis.navigator?.locks?.query().catch(() => null)) ?? {}
    return held.some((lock) => lock.name === name)
  },
}
