import { parseDecimal } from '~/core/json'
import type { ClockInfoBean, SingleClock } from './spaceModels'

/** Turns "2026-3" into "2026.3". */
export function monthLabel(clockMonth: string): string {
  const [year, month] = clockMonth.split('-')
  return month === undefined ? clockMonth : `${year}.${month}`
}

/** Gives the month before (1) or after (-1) the shown month; null where the calendar ends. */
export function stepMonth({ clockMonth, monthList }: ClockInfoBean, step: 1 | -1): string | null {
  const index = monthList.indexOf(clockMonth)
  return index < 0 ? null : (monthList[index + step] ?? null)
}

export interface ClockDay {
  readonly day: number
  readonly isToday: boolean
  readonly clocked: 'both' | 'female' | 'male' | 'none'
}

/** Gives the weeks of a month, each from Sunday on; null stands for days of the months around it. */
export function weeksOf({ clockMonth, clockList }: ClockInfoBean, today: Date): (ClockDay | null)[][] {
  const parts = clockMonth.split('-')
  if (parts.length < 2) return []
  const year = parseDecimal(parts[0] ?? '') ?? today.getFullYear()
  const month = (parseDecimal(parts[1] ?? '') ?? today.getMonth() + 1) - 1
  const lead = new Date(year, month, 1).getDay()
  const days = new Date(year, month + 1, 0).getDate()
  const isNow = today.getFullYear() === year && today.getMonth() === month
  const byDay = new Map(clockList.map((clock) => [clock.day, clock]))

  return Array.from({ length: Math.ceil((lead + days) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, column) => {
      const day = week * 7 + column - lead + 1
      if (day < 1 || day > days) return null
      return { day, isToday: isNow && today.getDate() === day, clocked: whoClocked(byDay.get(day)) }
    }),
  )
}

function whoClocked(clock: SingleClock | undefined): ClockDay['clocked'] {
  const [female, male] = [clock?.femaleClocked === 'True', clock?.maleClocked === 'True']
  if (female && male) return 'both'
  return female ? 'female' : male ? 'male' : 'none'
}
