import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ScrollSpeed } from './ScrollSpeed'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw, 16))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('rows that pass fast get no pictures; those at which the list stops get them one a frame', () => {
  const speed = new ScrollSpeed()
  const complete: string[] = []
  const row = (name: string) => speed.onSlow(() => complete.push(name))
  speed.scrolled(20)
  expect(speed.state).toBe(false)

  speed.scrolled(200)
  const leave = row('passed')
  row('first')
  row('second')
  vi.advanceTimersByTime(50)
  speed.scrolled(-200)
  leave()
  vi.advanceTimersByTime(99)
  expect([speed.state, complete]).toEqual([true, []])
  vi.advanceTimersByTime(17)
  expect([speed.state, complete]).toEqual([false, ['first']])
  speed.scrolled(200)
  vi.advanceTimersByTime(50)
  expect(complete).toEqual(['first'])
  vi.advanceTimersByTime(100)
  expect(complete).toEqual(['first', 'second'])
  row('late')
  vi.advanceTimersByTime(16)
  expect(complete).toEqual(['first', 'second', 'late'])
})
