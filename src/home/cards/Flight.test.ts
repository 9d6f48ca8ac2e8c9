import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Flight } from './Flight'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw, 16))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('who flies by is left out; those at whom the list stops are completed one a frame', () => {
  const flight = new Flight()
  const complete: string[] = []
  const row = (name: string) => flight.onLanding(() => complete.push(name))
  flight.scrolled(20)
  expect(flight.state).toBe(false)

  flight.scrolled(200)
  const leave = row('passed')
  row('first')
  row('second')
  vi.advanceTimersByTime(50)
  flight.scrolled(-200)
  leave()
  vi.advanceTimersByTime(99)
  expect([flight.state, complete]).toEqual([true, []])
  vi.advanceTimersByTime(17)
  expect([flight.state, complete]).toEqual([false, ['first']])
  flight.scrolled(200)
  vi.advanceTimersByTime(50)
  expect(complete).toEqual(['first'])
  vi.advanceTimersByTime(100)
  expect(complete).toEqual(['first', 'second'])
  row('late')
  vi.advanceTimersByTime(16)
  expect(complete).toEqual(['first', 'second', 'late'])
})
