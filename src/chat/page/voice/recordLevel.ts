export const MIN_LEVEL = 1
const MAX_LEVEL = 6

/** Brings a loudness into the range that the picture of the microphone can show. */
export function recordLevel(level: number): number {
  return Math.min(MAX_LEVEL, Math.max(MIN_LEVEL, level))
}
