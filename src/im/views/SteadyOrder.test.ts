import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentMainTabProvider, messageTabReselectCount } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { conversation } from '~/testing/messages'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { SteadyOrder } from './SteadyOrder'

const pass = (ms: number) => vi.advanceTimersByTime(ms)
const row = (targetId: string, previewText = '', top = false): ConversationPreview => ({
  conversation: conversation({ targetId, top }),
  peer: null,
  previewText,
  systemChat: false,
})

let list: Value<{ conversations: ConversationPreview[] }>
let order: SteadyOrder
const others = (id: string) => list.state.conversations.filter((each) => each.conversation.targetId !== id)
/** Somebody writes, and comes first in the messenger's own order. */
const write = (id: string, text = '', top = false) =>
  list.set({ conversations: [row(id, text, top), ...others(id)] })
const remove = (id: string) => list.set({ conversations: others(id) })
const shown = () => order.state.map(({ conversation }) => conversation.targetId).join('')
/** Taps the row that stands there now, and gives the one that is meant. The app hears of it `late` ms after. */
const tap = (id: string, isPinned = false, late = 0) => {
  order.touch(performance.now() - late)
  order.release()
  return order.meant(row(id), isPinned).conversation.targetId
}

beforeEach(() => {
  vi.useFakeTimers()
  list = new Value({ conversations: [...'abcd'].map((id) => row(id)) })
  order = new SteadyOrder(list, new AbortController().signal)
})
afterEach(() => void vi.useRealTimers())

test('rows move once a second at most; their words change at once, and removed ones go at once', () => {
  write('c')
  expect(shown()).toBe('cabd')
  pass(300)
  write('d', '在吗')
  expect(shown()).toBe('cabd')
  expect(order.state[3]?.previewText).toBe('在吗')
  pass(699)
  expect(shown()).toBe('cabd')
  pass(1)
  expect(shown()).toBe('dcab')
  remove('c')
  expect(shown()).toBe('dab')
})

test.each([
  ['just after the rows have moved means who stood there before', 400, 'a'],
  ['later means the row itself', 600, 'c'],
])('a touch %s', (_, ms, meant) => {
  write('c')
  pass(ms)
  expect(tap('c')).toBe(meant)
  // A screen reader clicks without a touch.
  pass(500)
  expect(order.meant(row('c')).conversation.targetId).toBe('c')
})

test('on a slow phone it counts when the new rows were seen, and when the finger came', () => {
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw, 90))
  write('c')
  pass(560)
  expect(tap('c')).toBe('a')
  pass(600)
  expect([tap('c', false, 600), tap('c')]).toEqual(['a', 'c'])
  pass(500)
  // Rows that move again at once have been seen by nobody.
  write('d')
  remove('a')
  expect([shown(), tap('d'), tap('b')]).toEqual(['dcb', 'c', 'b'])
  vi.unstubAllGlobals()
})

test('a touch means the row itself where nobody stood before, or who did is gone', () => {
  write('e')
  expect(tap('d')).toBe('d')
  pass(100)
  remove('a')
  expect([tap('b'), tap('c')]).toEqual(['b', 'b'])
})

test('among the pinned conversations their own places count', () => {
  write('b', '', true)
  write('d', '', true)
  pass(2000)
  expect(shown()).toBe('dbac')
  write('b', '', true)
  expect([tap('b', true), tap('d', true)]).toEqual(['d', 'b'])
})

test('nothing moves under a finger, nor in the half second after', () => {
  order.touch()
  write('b')
  pass(3000)
  expect(shown()).toBe('abcd')
  order.release()
  pass(499)
  expect(shown()).toBe('abcd')
  pass(1)
  expect(shown()).toBe('bacd')
})

test('a list that is scrolled down keeps its order, and gets only older conversations', () => {
  order.scroll(true)
  write('d')
  write('e')
  list.set({ conversations: [...list.state.conversations, row('f')] })
  pass(5000)
  expect(shown()).toBe('abcdf')
  order.scroll(false)
  expect(shown()).toBe('edabcf')
})

test.each([
  ['opens the message tab', () => currentMainTabProvider().set('message')],
  ['taps it again', () => messageTabReselectCount().set(messageTabReselectCount().state + 1)],
])('who %s sees the newest order, and means what is there', (_, act) => {
  order.scroll(true)
  write('d')
  act()
  expect(shown()).toBe('dabc')
  expect(tap('d')).toBe('d')
})
