/** Writes a count as "9999" or "1.2万"; the rest is cut off, not rounded. */
export function formatHotCount(count: number): string {
  return count < 10_000 ? String(count) : `${Math.floor(count / 1000) / 10}万`
}
