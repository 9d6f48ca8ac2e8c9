import { expect, test } from 'vitest'
import { signText } from './signText'

test.each([
  [{}, ''],
  [{ b: '2', a: '1', B: '0' }, 'B=0&a=1&b=2'],
  [{ a: null, b: '' }, 'b='],
  [{ k: ['a', 'b'], l: 'c' }, 'k=a,k=b&l=c'],
  [{ m: "a b!'()~*&=+中" }, 'm=a%20b%21%27%28%29%7E*%26%3D%2B%E4%B8%AD'],
  [{ broken: '\ud800' }, 'broken=%EF%BF%BD'],
])('%j is signed as %j', (parameters, text) => {
  expect(signText(parameters)).toBe(text)
})
