import { expect, test } from 'vitest'
import { anniversariesOf } from './anniversaries'

test.each([
  [new Date(2026, 7, 19, 23), 0],
  [new Date(2026, 7, 20), 353],
  [new Date(2027, 7, 1, 8), 7],
  [new Date(2028, 7, 1), 25],
])('七夕 follows the lunar calendar: on %s it is %i days away', (now, days) => {
  const qixi = anniversariesOf([], now.getTime()).find(({ festivalName }) => festivalName === '七夕')
  expect(qixi?.diffDays).toBe(days)
})
