import { expect, test, vi } from 'vitest'
import { cutText, textLength } from '~/core/characters'
import { breakLines } from '../pictures/canvasText'
import { parseHexColor, parseHexColorOrGrey } from './colors'
import { decodeBase64Png } from './decodeBase64Png'
import { formatCallDuration } from './text'
import { whenLifted } from './whenLifted'

test.each([
  ['#FF5B4D', '#FF5B4D', '#FF5B4D'],
  ['FF5B4D', '#FF5B4D', '#FF5B4D'],
  ['##FF5B4D', null, '#FF5B4D'],
  ['#80FF5B4D', '#FF5B4D80', '#333333'],
  ['#FFF', null, '#333333'],
  ['GGGGGG', null, '#333333'],
  ['red;top:0', null, '#333333'],
  ['', null, '#333333'],
])('the colour %j', (text, color, orGrey) => {
  expect([parseHexColor(text), parseHexColorOrGrey(text)]).toEqual([color, orGrey])
})

test.each([
  [0, '00:00'],
  [0.9, '00:00'],
  [Number.NaN, '00:00'],
  [65, '01:05'],
  [600, '10:00'],
  [6000, '100:00'],
])('%d seconds are %s', (seconds, text) => expect(formatCallDuration(seconds)).toBe(text))

test.each([
  ['点亮第一盏灯', ['点亮第一', '盏灯']],
  ['点亮了岛上的第一盏灯', ['点亮了岛', '上...']],
  ['灯\n会\n来', ['灯', '会...']],
  ['👨‍👩‍👧灯👨‍👩‍👧会来', ['👨‍👩‍👧灯👨‍👩‍👧会', '来']],
  ['', ['']],
])('%j on a canvas, four characters wide', (text, lines) => {
  const width = (line: string) => [...new Intl.Segmenter().segment(line)].length
  expect(breakLines(text, (line) => width(line) <= 4)).toEqual(lines)
})

test('texts are counted and cut as readers see them', () => {
  expect([textLength('你好👨‍👩‍👧'), cutText('你好👨‍👩‍👧!', 3), cutText('ab', 2), cutText('abc', 0)]).toEqual([
    3,
    '你好👨‍👩‍👧',
    'ab',
    '',
  ])
})

test('a finger is lifted once, however its touch ends', () => {
  const touched = new EventTarget()
  const act = vi.fn()
  whenLifted(touched, act)
  for (const end of ['touchend', 'touchcancel']) touched.dispatchEvent(new Event(end))
  expect(act).toHaveBeenCalledTimes(1)
})

test('a picture as a text', () => {
  const prefix = 'data:image/png;base64,'
  expect([decodeBase64Png(`${prefix}AQI=`), decodeBase64Png(prefix)]).toEqual([
    new Uint8Array([1, 2]),
    new Uint8Array(),
  ])
  expect([decodeBase64Png(''), decodeBase64Png(`${prefix}A`), decodeBase64Png('%%')]).toEqual([
    null,
    null,
    null,
  ])
})
