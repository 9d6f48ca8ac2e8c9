import { createElement } from 'react'
import { expect, test } from 'vitest'
import { movedRows, partsOf } from './drawnRows'

test.each([
  ['near', 5, [0, { start: 1, end: 4 }, 4, 5, { start: 6, end: 9 }]],
  ['above', 2, [0, { start: 1, end: 2 }, 2, { start: 3, end: 4 }, 4, 5, { start: 6, end: 9 }]],
  ['below', 8, [0, { start: 1, end: 4 }, 4, 5, { start: 6, end: 8 }, 8, { start: 9, end: 9 }]],
  ['gone', 9, [0, { start: 1, end: 4 }, 4, 5, { start: 6, end: 9 }]],
])('the row that has the focus stays in the document: %s', (_, focused, parts) => {
  expect(partsOf({ start: 4, end: 6, focused }, 9)).toEqual(parts)
})

const letters = (text: string) => ({
  count: text.length,
  draw: (row: number) => createElement('p', { key: text[row] }),
})

test.each([
  ['rows above are gone', { start: 4, end: 7, focused: 2 }, '0bdefghi', { start: 2, end: 5, focused: 1 }],
  ['rows above are new', { start: 4, end: 7, focused: 8 }, '0xyabcdefghi', { start: 6, end: 9, focused: 10 }],
  [
    'the first drawn one is gone',
    { start: 4, end: 7, focused: 4 },
    '0abcefghi',
    { start: 3, end: 6, focused: 0 },
  ],
  [
    'they are in another order',
    { start: 4, end: 7, focused: 0 },
    '0ihgfedcba',
    { start: 4, end: 7, focused: 0 },
  ],
  ['all are others', { start: 4, end: 7, focused: 0 }, '0uvwxyz', { start: 4, end: 7, focused: 0 }],
  [
    'near the top new ones are in sight too',
    { start: 1, end: 4, focused: 0 },
    '0xyabcde',
    { start: 1, end: 6, focused: 0 },
  ],
])('what is read stays in the document: %s', (_, drawn, now, moved) => {
  expect(movedRows(drawn, letters('0abcdefghi'), letters(now), false)).toEqual(moved)
})

test('at the top new rows are seen in place of those that were there', () => {
  const drawn = { start: 1, end: 4, focused: 0 }
  expect(movedRows(drawn, letters('0abcdefghi'), letters('0xyabcde'), true)).toEqual(drawn)
})
