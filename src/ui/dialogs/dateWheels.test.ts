import { expect, test } from 'vitest'
import { adultBirthdays, computeAge, dayText } from '~/core/calendar'
import { dateWheels } from './dateWheels'

const range = adultBirthdays(new Date(2026, 4, 20))
const shown = (year: number, month: number, day: number) =>
  dateWheels(new Date(year, month - 1, day), range).map(({ rows, index }) => [
    rows[0],
    rows[index],
    rows.at(-1),
  ])

test('the wheels hold only days of the range', () => {
  expect(shown(2001, 3, 7)).toEqual([
    ['1946年', '2001年', '2008年'],
    ['1月', '3月', '12月'],
    ['1日', '7日', '31日'],
  ])
  expect(shown(2008, 5, 2).slice(1)).toEqual([
    ['1月', '5月', '5月'],
    ['1日', '2日', '20日'],
  ])
  expect(shown(1946, 5, 31).slice(1)).toEqual([
    ['5月', '5月', '12月'],
    ['20日', '31日', '31日'],
  ])
})

test.each([
  ['a leap day to another year', [2004, 2, 29], 0, '2003年', '2003-02-28'],
  ['the last of a month to a shorter one', [2001, 1, 31], 1, '4月', '2001-04-30'],
  ['a late day to the last year', [2001, 12, 24], 0, '2008年', '2008-05-20'],
  ['a day', [2001, 12, 24], 2, '1日', '2001-12-01'],
] as const)('turning %s gives a day that exists', (_, [year, month, day], wheel, row, expected) => {
  const { rows, turn } = dateWheels(new Date(year, month - 1, day), range)[wheel]!
  expect(dayText(turn(rows.indexOf(row)))).toBe(expected)
})

test('grown-up is who had the eighteenth birthday, on 29 February too', () => {
  expect(dayText(adultBirthdays(new Date(2028, 1, 29)).latest)).toBe('2010-03-01')
  expect(computeAge(new Date(2008, 4, 20), new Date(2026, 4, 20))).toBe(18)
  expect(computeAge(new Date(2008, 4, 21), new Date(2026, 4, 20))).toBe(17)
})
