import type { Turns } from '../Platform'

const untilAbort = (signal: AbortSignal) =>
  new Promise<void>((end) => {
    if (signal.aborted) end()
    signal.addEventListener('abort', () => end(), { once: true })
  })

/** A browser without locks has one window, as far as anybody can tell. */
export const browserTurns: Turns = {
  take(name, signal) {
    navigator.locks?.request(name, { signal }, () => untilAbort(signal)).catch(() => {})
  },

  async isTaken(name) {
    const { held = [] } = (await navigator.locks?.query()) ?? {}
    return held.some((lock) => lock.name === name)
  },
}
