const units = ['KB', 'MB', 'GB']

/** Writes a size as "0 KB", "1.5 KB", "150 KB" or "5.0 MB". */
export function formatCacheSize(bytes: number): string {
  if (bytes < 1024) return '0 KB'
  let value = bytes / 1024
  let unit = 0
  while (value >= 1024 && unit < units.length - 1) {
    value /= 1024
    unit++
  }
  return `${value.toFixed(value < 100 ? 1 : 0)} ${units[unit]}`
}
