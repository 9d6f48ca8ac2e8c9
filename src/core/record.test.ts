import { describe, expect, test } from 'vitest'
import {
  at,
  flag,
  int,
  jsonBool,
  type Kind,
  list,
  map,
  maybe,
  object,
  ReadError,
  real,
  record,
  recordIn,
  required,
  secret,
  text,
} from './record'

const Tag = record('Tag', { id: int(), name: text() })
const User = record('User', {
  id: required(int.strict()),
  name: text(),
  token: secret(text()),
  vip: flag(),
  online: jsonBool(),
  months: int(1),
  tags: list(Tag),
  best: object(Tag),
  sign: maybe(text()),
  city: at('home_city', text()),
})

describe('kinds', () => {
  const wrong = Symbol('the whole read fails')
  test.each<[string, Kind<unknown>, unknown, unknown]>([
    ['text()', text(), 5, '5'],
    ['text.plain()', text.plain('-'), 5, '-'],
    ['text.strict()', text.strict(), 5, wrong],
    ['text that turns what follows', text(), '\u202e北京\u2066 27岁', '北京 27岁'],
    [
      'text under a heap of marks',
      text.strict(),
      `a${'\u0301'.repeat(9999)}é👨‍👩‍👧1️⃣`,
      'a\u0301\u0301\u0301\u0301é👨‍👩‍👧1️⃣',
    ],
    ['int()', int(), '5', 5],
    ['int()', int(7), 'x', 7],
    ['int.plain()', int.plain(7), '5', 7],
    ['int.strict()', int.strict(), 12.7, 12],
    ['int.strict()', int.strict(), '12', wrong],
    ['real()', real(), '1.5', 1.5],
    ['flag()', flag(), 'True', true],
    ['flag.strict()', flag.strict(), 'True', wrong],
    ['flag.orNull()', flag.orNull(), 'maybe', null],
    ['jsonBool.plain()', jsonBool.plain(true), 'False', true],
    ['list()', list(int()), ['1', null, 2], [1, 0, 2]],
    ['list()', list(int()), 'no list', []],
    ['list.strict()', list.strict(int()), 'no list', wrong],
    ['map.strict()', map.strict(), [], wrong],
    ['object()', object(Tag), 'no map', null],
    ['object.strict()', object.strict(Tag), 'no map', wrong],
    ['object.filled()', object.filled(Tag), null, { id: 0, name: '' }],
    ['maybe()', maybe(int()), null, null],
  ])('%s (case %#)', (_, kind, given, expected) => {
    const One = record('One', { value: kind })
    const read = () => One.read({ value: given }).value
    if (expected === wrong) expect(read).toThrow(ReadError)
    else expect(read()).toEqual(expected)
  })
})

test('a record is written as it is read, flags as "True" and "False"', () => {
  const json = {
    id: 3,
    name: '小满',
    token: 'abcdef',
    vip: 'True',
    online: true,
    months: 1,
    tags: [{ id: 1, name: '旅行' }],
    best: null,
    sign: null,
    home_city: '杭州',
  }
  const user = User.read(json)
  expect(User.write(user)).toEqual(json)
  expect(User.equal(user, User.read(structuredClone(json)))).toBe(true)
  expect(User.equal(user, { ...user, tags: [{ id: 1, name: '电影' }] })).toBe(false)
})

test('missing keys give the defaults, a missing required one fails with its place', () => {
  expect(User.read({ id: 1 })).toEqual(User.make({ id: 1 }))
  expect(User.make().months).toBe(1)
  expect(() => User.read({})).toThrow('User.id: a value expected')
  expect(() => list(User).read([{ id: 1 }, { id: 'x' }])).toThrow('User.id: number expected, got string')
  expect(() => User.read([])).toThrow(ReadError)
})

test('the text form hides secrets and keeps whole and real numbers apart', () => {
  const Price = record('Price', { beans: int(), cash: real(), user: object(User) })
  expect(Price.print(Price.make({ beans: 5, cash: 5, user: User.make({ id: 1, token: 'abcdef' }) }))).toBe(
    'Price(beans: 5, cash: 5.0, user: User(id: 1, name: , token: *6, vip: false, online: false, months: 1, tags: [], best: null, sign: null, city: ))',
  )
})

test('what is no such record any more counts as none', () => {
  const given = Tag.make({ id: 3 })
  expect([given, { id: 3, name: null }].map((value) => recordIn(Tag, value))).toEqual([given, given])
  expect([null, 'x', [], { name: 'without an id' }].map((value) => recordIn(User, value))).toEqual(
    Array(4).fill(null),
  )
})
