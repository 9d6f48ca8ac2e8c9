import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Code } from './Code'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('code that comes fast needs no loading sign, slow code does', async () => {
  const code = new Code(() => new Promise<string>((done) => setTimeout(() => done('page'), 1000)))
  const loading = code.load()
  await vi.advanceTimersByTimeAsync(290)
  expect(code.isShowable).toBe(false)
  await vi.advanceTimersByTimeAsync(20)
  expect([code.isShowable, code.value]).toEqual([true, null])
  await vi.advanceTimersByTimeAsync(1000)
  expect([await loading, code.phase]).toEqual(['page', 'ready'])
})

test('code that is lost on the way is fetched anew at the next call, once for all who ask', async () => {
  const fetch = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch')).mockResolvedValue('page')
  const code = new Code(fetch)
  expect(await code.load()).toBeNull()
  expect([code.phase, code.failures]).toEqual(['failed', 1])
  expect(await Promise.all([code.load(), code.load()])).toEqual(['page', 'page'])
  expect(fetch).toHaveBeenCalledTimes(2)
})
