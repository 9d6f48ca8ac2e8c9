/** Writes seconds as "01:02:05"; negative ones as zeros. */
export function formatCountdown(seconds: number): string {
  const left = Math.max(0, seconds)
  return [left / 3600, (left / 60) % 60, left % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
}
