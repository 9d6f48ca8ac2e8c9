import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { teenagerModeState } from '~/core/appState'
import { openLayer } from '~/ui/layers'
import { PopupQueue } from './PopupQueue'

const place = vi.hoisted(() => ({ top: undefined as { path: string } | undefined }))
vi.mock('./navigation', () => ({ pageStack: place, isCallPage: (path?: string) => path === '/phone-call' }))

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
  place.top = { path: '/' }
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

test('waits for a page, gives up after twenty tries and goes on with the next popup', async () => {
  place.top = { path: '/login' }
  add('one', 1)
  await pass(450)
  place.top = { path: '/' }
  await pass(50)
  expect(shown).toEqual(['one'])
  close.get('one')?.()
  await pass(100)

  place.top = undefined
  add('two', 1)
  await pass(5 * 100 + 15 * 500)
  place.top = { path: '/' }
  await pass(10_000)
  expect(shown).toEqual(['one'])
  add('three', 2)
  await pass(0)
  expect(shown).toEqual(['one', 'two'])
})

test('waits for an open dialog, a call and the lock for children, and ends with the session', async () => {
  const dialog = openLayer(() => null)
  add('one', 1)
  add('two', 1)
  await pass(60_000)
  expect(shown).toEqual([])
  place.top = { path: '/phone-call' }
  dialog.close()
  await pass(60_000)
  expect(shown).toEqual([])
  place.top = { path: '/' }
  teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
  await pass(60_000)
  expect(shown).toEqual([])
  teenagerModeState().set({ enabled: false, page: 'teenagerPage' })
  await pass(1000)
  expect(shown).toEqual(['one'])
  session.abort(new DOMException('', 'AbortError'))
  close.get('one')?.()
  await pass(1000)
  expect(shown).toEqual(['one'])
})
