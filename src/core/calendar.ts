/** The first and the last of some days, each as midnight of the phone's own clock. */
export interface DateRange {
  readonly earliest: Date
  readonly latest: Date
}

export function dateOnly(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate())
}

/** The day that it is in China, where the service counts its days, as midnight of the phone's own clock. */
export function dayInChina(time: number): Date {
  const there = new Date(time + 8 * 3_600_000)
  return new Date(there.getUTCFullYear(), there.getUTCMonth(), there.getUTCDate())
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
