import { expect, test } from 'vitest'
import {
  asJsonMap,
  boolToJsonString,
  parseBool,
  parseBoolOrNull,
  parseInt,
  parseIntOrNull,
  parseString,
  tryParseDateTime,
} from './json'

test.each([
  ['TRUE', true],
  ['1', true],
  ['False', false],
  ['2', null],
  [2, true],
  [0, false],
  [0.5, null],
  [[], null],
  [null, null],
])('a truth value in %j is %j', (value, expected) => {
  expect(parseBoolOrNull(value)).toBe(expected)
  expect(parseBool(value, true)).toBe(expected ?? true)
})

test.each([
  ['12', 12],
  [' -7 ', -7],
  ['12a', null],
  ['1.5', null],
  ['', null],
  [3.9, 3],
  [-3.9, -3],
  [Number.NaN, null],
  [true, null],
])('a whole number in %j is %j', (value, expected) => {
  expect(parseIntOrNull(value)).toBe(expected)
  expect(parseInt(value, 99)).toBe(expected ?? 99)
})

test('a text has no unpaired surrogates, whatever it was made of', () => {
  expect(parseString('好\ud83d')).toBe('好\ufffd')
  expect(parseString('a\ude00b😀')).toBe('a\ufffdb😀')
  expect(parseString(12)).toBe('12')
  expect(parseString({ a: 1 })).toBe('{"a":1}')
  expect(parseString(null, '-')).toBe('-')
})

test('other values', () => {
  expect([boolToJsonString(true), boolToJsonString(false), boolToJsonString(null)]).toEqual([
    'True',
    'False',
    null,
  ])
  expect(tryParseDateTime('2026-01-02 03:04:05')?.getMinutes()).toBe(4)
  expect(tryParseDateTime('2026-01-02')).toEqual(new Date(2026, 0, 2))
  expect(tryParseDateTime('yesterday')).toBeNull()
  expect(() => asJsonMap([])).toThrow('接口返回格式错误')
})
