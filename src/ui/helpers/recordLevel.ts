const LOWEST = 1
const HIGHEST = 6

/** A loudness on the scale that a recording shows. */
export function recordLevel(level: number): number {
  return Math.min(HIGHEST, Math.max(LOWEST, level))
}
