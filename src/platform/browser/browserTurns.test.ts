import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { browserTurns } from './browserTurns'

/** Locks of a browser that notices the end of a lock late. */
function slowLocks() {
  const held: { name: string }[] = []
  return {
    async request(name: string, _: object, work: () => Promise<void>) {
      const lock = { name }
      held.push(lock)
      await work()
      await new Promise((heard) => setTimeout(heard, 20))
      held.splice(held.indexOf(lock), 1)
    },
    query: async () => ({ held: [...held] }),
  }
}
beforeEach(() => vi.stubGlobal('navigator', { locks: slowLocks() }))
afterEach(() => vi.unstubAllGlobals())

test('a name is free as soon as its turn is over', async () => {
  const call = new AbortController()
  void browserTurns.take('calls', call.signal)
  expect([await browserTurns.isTaken('calls'), await browserTurns.isTaken('others')]).toEqual([true, false])
  call.abort()
  expect(await browserTurns.isTaken('calls')).toBe(false)
})

test('where the browser forbids storage, and locks with it, every name is free', async () => {
  const refuse = () => Promise.reject(new DOMException('The request was denied.', 'SecurityError'))
  vi.stubGlobal('navigator', { locks: { request: refuse, query: refuse } })
  void browserTurns.take('calls', new AbortController().signal)
  expect(await browserTurns.isTaken('calls')).toBe(false)
})
