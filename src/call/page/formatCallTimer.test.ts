import { expect, test } from 'vitest'
import { formatCallTimer } from './formatCallTimer'

test('a call counts minutes, and from an hour on hours too', () => {
  expect([0, 75, 3599, 3600, 36_061].map(formatCallTimer)).toEqual([
    '00:00',
    '01:15',
    '59:59',
    '01:00:00',
    '10:01:01',
  ])
})
