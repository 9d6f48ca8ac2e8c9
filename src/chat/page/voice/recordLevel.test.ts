import { expect, test } from 'vitest'
import { recordLevel } from './recordLevel'

test('the picture of a loudness', () => {
  expect([0, 1, 6, 7].map(recordLevel)).toEqual([1, 1, 6, 6])
})
