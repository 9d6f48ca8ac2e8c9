import { beforeEach, expect, test, vi } from 'vitest'
import { setPlatform } from '~/platform/current'
import type { Box, BoxValue } from '~/platform/Platform'
import { isLoggedIn, KeyValueStore, readStoredRegComplete } from './KeyValueStore'

function memoryBox(values: Record<string, BoxValue>): Box {
  const entries = new Map(Object.entries(values))
  return {
    get: (key) => entries.get(key),
    readAnew: async (key) => entries.get(key),
    keys: () => [...entries.keys()],
    put: async (key, value) => void entries.set(key, value),
    remove: async (key) => void entries.delete(key),
  }
}

const open = vi.fn<() => Promise<Box>>()
const remove = vi.fn(async () => {})

beforeEach(() => {
  KeyValueStore.reset()
  setPlatform({ boxes: { open, delete: remove, durable: true } } as never)
  open.mockReset().mockImplementation(async () => memoryBox({}))
  remove.mockClear()
})

test('before it is open, reads give nothing and writes are dropped', async () => {
  const store = KeyValueStore.current
  await store.write('session_id', 'early')
  expect(store.read('session_id')).toBeNull()
  expect((await KeyValueStore.instance()).read('session_id')).toBeNull()
})

test('first callers share one open; a damaged box is tried twice, then made anew', async () => {
  await Promise.all([KeyValueStore.instance(), KeyValueStore.instance()])
  expect(open).toHaveBeenCalledOnce()

  KeyValueStore.reset()
  open.mockClear().mockRejectedValueOnce(new Error('locked'))
  await KeyValueStore.instance()
  expect(remove).not.toHaveBeenCalled()

  KeyValueStore.reset()
  open.mockRejectedValueOnce(new Error('damaged')).mockRejectedValueOnce(new Error('damaged'))
  await KeyValueStore.instance()
  expect(remove).toHaveBeenCalledOnce()
})

test('an open that fails for good reaches the caller, and the next call tries again', async () => {
  open.mockRejectedValue(new Error('damaged'))
  await expect(KeyValueStore.instance()).rejects.toThrow('damaged')
  open.mockImplementation(async () => memoryBox({ session_id: 's1' }))
  expect(isLoggedIn(await KeyValueStore.instance())).toBe(true)
})

test.each<[BoxValue, boolean | null, boolean]>([
  ['1', true, true],
  ['TRUE', true, true],
  [true, true, true],
  [1, null, true],
  ['yes', null, false],
])('"reg_complete" stored as %j', async (stored, asBool, complete) => {
  open.mockImplementation(async () => memoryBox({ reg_complete: stored }))
  const store = await KeyValueStore.instance()
  expect(store.readBool('reg_complete')).toBe(asBool)
  expect(readStoredRegComplete()).toBe(complete)
})
