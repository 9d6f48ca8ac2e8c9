export const MIN_LEVEL = 1
const MAX_LEVEL = 6

/** A loudness on the scale that a recording shows. */
export function recordLevel(level: number): number {
  return Math.min(MAX_LEVEL, Math.max(MIN_LEVEL, level))
}
