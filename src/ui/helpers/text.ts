import { cutText } from '~/core/characters'

/** Cuts a text after `max` characters; an ellipsis stands for the missing ones. */
export function shortText(text: string, max: number): string {
  const start = cutText(text, max)
  return start === text ? text : `${start}…`
}

const two = (value: number) => String(Math.floor(value)).padStart(2, '0')

/** Writes seconds as "mm:ss"; the minutes may have more than two digits. */
export function formatCallDuration(seconds: number): string {
  if (!(seconds >= 1)) return '00:00'
  return `${two(seconds / 60)}:${two(seconds % 60)}`
}

/** Writes seconds as "mm:ss", from an hour on as "hh:mm:ss". */
export function formatClockDuration(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  const parts = [(whole / 60) % 60, whole % 60]
  if (whole >= 3600) parts.unshift(whole / 3600)
  return parts.map(two).join(':')
}
