/** To find a way to each other takes two apps some ten frames, and a hundred where a machine has many networks. */
const MOST_AT_ONCE = 300
const MOST_A_SECOND = 20

/**
 * Gives a function to call for each frame of the other party; it tells whether there are more than any app sends.
 * Endless frames would leave this app no time, and a user who pays for the call could not even hang up.
 */
export function countFrames(): () => boolean {
  let left = MOST_AT_ONCE
  let countedAt = performance.now()
  return () => {
    const now = performance.now()
    left = Math.min(MOST_AT_ONCE, left + ((now - countedAt) / 1000) * MOST_A_SECOND) - 1
    countedAt = now
    return left < 0
  }
}
