const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

/** How many characters a reader sees: an emoji is one, whatever it is made of. */
export function textLength(text: string): number {
  let length = 0
  for (const _ of segmenter.segment(text)) length++
  return length
}

/** The text without what goes beyond so many characters. */
export function cutText(text: string, max: number): string {
  if (text.length <= max) return text
  let count = 0
  for (const { index } of segmenter.segment(text)) if (count++ === max) return text.slice(0, index)
  return text
}

/** The same with an ellipsis where something is missing. */
export function shortText(text: string, max: number): string {
  const start = cutText(text, max)
  return start === text ? text : `${start}…`
}

const two = (value: number) => String(Math.floor(value)).padStart(2, '0')

/** Seconds as "mm:ss"; the minutes have no upper end. */
export function formatCallDuration(seconds: number): string {
  if (!(seconds >= 1)) return '00:00'
  return `${two(seconds / 60)}:${two(seconds % 60)}`
}

/** Seconds as "mm:ss", from an hour on as "hh:mm:ss". */
export function formatClockDuration(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  const parts = [(whole / 60) % 60, whole % 60]
  if (whole >= 3600) parts.unshift(whole / 3600)
  return parts.map(two).join(':')
}
