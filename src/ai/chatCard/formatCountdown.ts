/** "01:02:05"; zeros once it is over. */
export function formatCountdown(seconds: number): string {
  const left = Math.max(0, seconds)
  return [left / 3600, (left / 60) % 60, left % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':')
}
