// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useResting } from './useResting'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

test.each([
  { use: 'a touch', at: () => document.body, event: 'pointerdown' },
  { use: 'a key', at: () => document.body, event: 'keydown' },
  { use: 'a list that scrolls', at: () => document.body, event: 'scroll' },
  { use: 'the return to the tab', at: () => document, event: 'visibilitychange' },
  { use: 'the return to the window', at: () => window, event: 'focus' },
])('$use ends the rest, and the time begins anew', async ({ at, event }) => {
  const { result } = renderHook(() => useResting(10_000))
  await pass(11_000)
  expect(result.current).toBe(true)
  const use = () => act(() => void at().dispatchEvent(new Event(event)))
  use()
  expect(result.current).toBe(false)
  await pass(6000)
  use()
  await pass(6000)
  expect(result.current).toBe(false)
  await pass(5000)
  expect(result.current).toBe(true)
})
