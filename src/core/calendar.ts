/** The first and the last of some days, each as midnight of the phone's own clock. */
export interface DateRange {
  readonly earliest: Date
  readonly latest: Date
}

/** When a day began on the phone's own clock, or one before it. Not all days are as long: clocks change to summer time. */
export function startOfDay(time: Date | number, daysBack = 0): Date {
  const day = new Date(time)
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() - daysBack)
}

/** The day that it is in China, where the service counts its days, as midnight of the phone's own clock. */
export function dayInChina(time: number): Date {
  const there = new Date(time + 8 * 3_600_000)
  return new Date(there.getUTCFullYear(), there.getUTCMonth(), there.getUTCDate())
}

/** Reads a date of the service's, with or without a time; null for anything else. Without a zone it is China's. */
export function parseTimeInChina(text: string): Date | null {
  const [day = '', time = '00:00'] = text.replaceAll('/', '-').split(/[T ]/)
  const zone = /Z|[+-]/.test(time) ? '' : '+08:00'
  const date = new Date(`${day}T${time}${zone}`)
  return Number.isNaN(date.getTime()) ? null : date
}

export function clampDate(date: Date, { earliest, latest }: DateRange): Date {
  return date < earliest ? earliest : date > latest ? latest : date
}

/** The same day `years` years earlier; 1 March where that year has no 29 February. */
function yearsBefore(day: Date, years: number): Date {
  return new Date(day.getFullYear() - years, day.getMonth(), day.getDate())
}

/** The earliest and the latest birthday of people who may use the app. */
export function adultBirthdays(today = new Date()): DateRange {
  return { earliest: yearsBefore(today, 80), latest: yearsBefore(today, 18) }
}

/** The day that a birthday picker shows first. */
export function usualBirthday(isMale: boolean): Date {
  return new Date(yearsBefore(new Date(), isMale ? 25 : 22).getFullYear(), 0, 1)
}

export function computeAge(birthday: Date, today = new Date()): number {
  const age = today.getFullYear() - birthday.getFullYear()
  const isBefore =
    today.getMonth() < birthday.getMonth() ||
    (today.getMonth() === birthday.getMonth() && today.getDate() < birthday.getDate())
  return isBefore ? age - 1 : age
}

/** Writes a day as "2001-03-07". */
export function dayText(day: Date): string {
  const two = (value: number) => String(value).padStart(2, '0')
  return `${day.getFullYear()}-${two(day.getMonth() + 1)}-${two(day.getDate())}`
}
