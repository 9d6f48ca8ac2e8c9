import { clampDate, type DateRange } from '~/core/calendar'

interface DateWheel {
  /** The word for the unit: 年, 月 or 日. */
  readonly label: string
  readonly rows: readonly string[]
  readonly index: number
  /** Gives the chosen day once this wheel has been turned to a row. */
  turn(row: number): Date
}

/** Makes wheels for year, month and day that hold only days of the range. */
export function dateWheels(day: Date, range: DateRange): DateWheel[] {
  const { earliest, latest } = range
  const [year, month] = [day.getFullYear(), day.getMonth()]
  const isFirstYear = year === earliest.getFullYear()
  const isLastYear = year === latest.getFullYear()
  const isFirstMonth = isFirstYear && month === earliest.getMonth()
  const isLastMonth = isLastYear && month === latest.getMonth()

  const wheel = (unit: string, first: number, last: number, now: number, dayAt: (value: number) => Date) => ({
    label: unit,
    rows: Array.from({ length: last - first + 1 }, (_, row) => `${first + row}${unit}`),
    index: now - first,
    turn: (row: number) => clampDate(dayAt(first + row), range),
  })
  /** The same day of another month, or that month's last day when it is shorter. */
  const sameDay = (inYear: number, inMonth: number) =>
    new Date(inYear, inMonth, Math.min(day.getDate(), daysOf(inYear, inMonth)))

  return [
    wheel('年', earliest.getFullYear(), latest.getFullYear(), year, (value) => sameDay(value, month)),
    wheel(
      '月',
      isFirstYear ? earliest.getMonth() + 1 : 1,
      isLastYear ? latest.getMonth() + 1 : 12,
      month + 1,
      (value) => sameDay(year, value - 1),
    ),
    wheel(
      '日',
      isFirstMonth ? earliest.getDate() : 1,
      isLastMonth ? latest.getDate() : daysOf(year, month),
      day.getDate(),
      (value) => new Date(year, month, value),
    ),
  ]
}

const daysOf = (year: number, month: number) => new Date(year, month + 1, 0).getDate()
