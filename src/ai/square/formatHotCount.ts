/** "9999", "1.2万": cut, not rounded. */
export function formatHotCount(count: number): string {
  return count < 10_000 ? String(count) : `${Math.floor(count / 1000) / 10}万`
}
