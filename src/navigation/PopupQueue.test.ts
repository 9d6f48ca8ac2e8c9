import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { teenagerModeState } from '~/core/appState'
import type { Value } from '~/core/Notifier'
import { openLayer } from '~/ui/layers'
import { pageStack } from './navigation'
import { PopupQueue } from './PopupQueue'

vi.mock('./navigation', async () => {
  const { Value } = await import('~/core/Notifier')
  const path = new Value('/')
  const pageStack = Object.defineProperty(path, 'top', { get: () => ({ path: path.state, key: path.state }) })
  return { pageStack, isCallPage: (path?: string) => path === '/phone-call' }
})
const goTo = (path: string) => (pageStack as unknown as Value<string>).set(path)

let session: AbortController
let queue: PopupQueue
let shown: string[]
const close = new Map<string, () => void>()

const add = (name: string, order: number) =>
  queue.enqueue({
    order,
    name,
    show: () => {
      shown.push(name)
      return new Promise<void>((done) => close.set(name, done))
    },
  })
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  goTo('/')
  session = new AbortController()
  queue = new PopupQueue(session.signal)
  shown = []
})
afterEach(() => {
  session.abort(new DOMException('', 'AbortError'))
  vi.useRealTimers()
})

test('shows one at a time, the smaller order first, a little apart', async () => {
  for (const [name, order] of [
    ['first', 5],
    ['late', 5],
    ['early', 3],
    ['gone', 4],
    ['refused', -1],
  ] as const) {
    add(name, order)
  }
  queue.remove('gone')
  await pass(10_000)
  expect(shown).toHaveLength(1)
  for (let i = 0; i < 5; i++) {
    close.get(shown.at(-1)!)?.()
    await pass(99)
    const before = shown.length
    await pass(1)
    expect(before).toBe(Math.min(i + 1, 3))
  }
  expect(shown).toEqual(['early', 'first', 'late'])
})

test('one that another page covers holds up none', async () => {
  for (const name of ['at home', 'in a chat', 'later']) add(name, 1)
  await pass(1000)
  expect(shown).toEqual(['at home'])
  goTo('/chat/8')
  await pass(1000)
  expect(shown).toEqual(['at home', 'in a chat'])
  close.get('at home')?.()
  await pass(1000)
  expect(shown).toHaveLength(2)
  close.get('in a chat')?.()
  await pass(1000)
  expect(shown).toHaveLength(3)
})

test('waits for a page, an open dialog, a call and the lock for children, and ends with the session', async () => {
  const waits = async () => {
    await pass(60_000)
    expect(shown).toEqual([])
  }
  goTo('/welcome')
  add('one', 1)
  add('two', 1)
  await waits()
  const dialog = openLayer(() => null)
  goTo('/')
  await waits()
  goTo('/phone-call')
  dialog.close()
  await waits()
  teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
  goTo('/')
  await waits()
  teenagerModeState().set({ enabled: false, page: 'teenagerPage' })
  await pass(100)
  expect(shown).toEqual(['one'])
  session.abort(new DOMException('', 'AbortError'))
  close.get('one')?.()
  await pass(1000)
  expect(shown).toEqual(['one'])
})
