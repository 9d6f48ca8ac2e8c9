/** The faults of a fake's answers; the numbers from 0 to 1 say how often each happens. */
export interface Faults {
  lose?: number
  double?: number
  /** The longest delay in ms. Delays differ, so a later call may be answered first. */
  delay?: number
}

/** Makes a function that runs callbacks as a bad connection would. The same seed gives the same schedule. */
export function faultSchedule(seed: number, faults: Faults): (run: () => void) => void {
  const random = seededRandom(seed)
  return (run) => {
    const lost = random() < (faults.lose ?? 0)
    const times = random() < (faults.double ?? 0) ? 2 : 1
    for (let time = 0; time < times; time++) {
      const wait = random() * (faults.delay ?? 0)
      if (!lost) later(run, wait)
    }
  }
}

/** Runs a callback after a delay. Without a delay there is no timer, so tests with a fake clock needn't turn it. */
function later(run: () => void, ms: number) {
  if (ms > 0) setTimeout(run, ms)
  else queueMicrotask(run)
}

/** Makes random numbers from 0 up to 1 that repeat with the seed. */
export function seededRandom(seed: number): () => number {
  let state = seed >>> 0
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}
