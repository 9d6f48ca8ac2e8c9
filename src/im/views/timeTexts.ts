import { parseTimeInChina, startOfDay } from '~/core/calendar'
import { serviceNow } from '~/core/serviceClock'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const weekdays = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

const two = (value: number) => String(value).padStart(2, '0')
const clock = (date: Date) => `${two(date.getHours())}:${two(date.getMinutes())}`
const monthDay = (date: Date) => `${two(date.getMonth() + 1)}-${two(date.getDate())}`

/** A time as lists show it: "3分钟前", "昨天 21:30", "05-12 08:00". A minute that has begun counts. */
export function formatRelativeTime(time: number, now = serviceNow(), minutesOf = Math.ceil): string {
  if (time < 1) return '刚刚'
  const then = new Date(time)
  const thisYear = time >= new Date(new Date(now).getFullYear(), 0).getTime()
  const age = now - time
  if (thisYear && age < MINUTE) return '刚刚'
  if (thisYear && age < HOUR) return `${minutesOf(age / MINUTE)}分钟前`
  if (then >= startOfDay(now)) return clock(then)
  if (then >= startOfDay(now, 1)) return `昨天 ${clock(then)}`
  if (!thisYear) return `${then.getFullYear()}-${monthDay(then)} ${clock(then)}`
  return Math.floor(age / HOUR) > 600 ? monthDay(then) : `${monthDay(then)} ${clock(then)}`
}

/** The same for evidence, where only whole minutes count. */
export const formatEvidenceTime = (time: number, now?: number): string =>
  formatRelativeTime(time, now, Math.floor)

/** The time of a message or a call. `pattern` is for times older than a week. */
export function formatChatTime(
  time: number,
  { pattern = 'yyyy-MM-dd HH:mm', now = serviceNow() }: { pattern?: string; now?: number } = {},
): string {
  if (time <= 0) return ''
  const then = new Date(time)
  if (then >= startOfDay(now)) return clock(then)
  if (then >= startOfDay(now, 1)) return `昨天 ${clock(then)}`
  if (then >= startOfDay(now, 6)) return `${weekdays[then.getDay()]} ${clock(then)}`
  const parts: Record<string, string> = {
    yyyy: String(then.getFullYear()).padStart(4, '0'),
    MM: two(then.getMonth() + 1),
    dd: two(then.getDate()),
    HH: two(then.getHours()),
    mm: two(then.getMinutes()),
  }
  return pattern.replace(/yyyy|MM|dd|HH|mm/g, (letters) => parts[letters] ?? letters)
}

/** When something happened between two friends, as "21:30" or "5/12 08:00". */
export function formatMomentTime(text: string, now = serviceNow()): string {
  const then = parseTimeInChina(text)
  if (!then) return text
  if (then.toDateString() === new Date(now).toDateString()) return clock(then)
  return `${then.getMonth() + 1}/${then.getDate()} ${clock(then)}`
}
