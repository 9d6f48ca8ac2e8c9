import { beforeEach, expect, test, vi } from 'vitest'

const SECOND = 1000
const DAY = 86_400 * SECOND
const START = Date.parse('2026-06-18T12:00:00.300Z')

let clock: typeof import('./serviceClock')
let serviceTime = START
/** How far the phone's clock is ahead of the service's. */
let ahead = 0

beforeEach(async () => {
  vi.resetModules()
  clock = await import('./serviceClock')
  vi.useFakeTimers({ now: START })
  serviceTime = START
  ahead = 0
  return () => void vi.useRealTimers()
})

function pass(ms: number): void {
  serviceTime += ms
  vi.advanceTimersByTime(ms)
}
/** Lets time pass while the phone sleeps, when `performance.now()` stands still. */
function sleep(ms: number): void {
  serviceTime += ms
  vi.setSystemTime(serviceTime + ahead)
}
function setPhone(to: number): void {
  ahead = to
  vi.setSystemTime(serviceTime + ahead)
}
/** Asks the service, which answers after half of the time. */
function ask(ms = 100, meanwhile = () => {}): void {
  const setServiceTime = clock.askServiceTime()
  pass(ms / 2)
  const date = Math.floor(serviceTime / SECOND) * SECOND
  meanwhile()
  pass(ms / 2)
  setServiceTime(date)
}
const error = () => clock.serviceNow() - serviceTime

test.each([8 * SECOND, 29 * SECOND, -8 * SECOND, 3 * DAY, -3 * DAY])(
  'answers put a clock right that is %i ms ahead, to the second, and more exactly with each',
  (off) => {
    setPhone(off)
    ask()
    // It may be slow at first, but not fast: a quick answer would stand above its question.
    expect(error()).toBeGreaterThanOrEqual(-1100)
    expect(error()).toBeLessThanOrEqual(100)
    for (let asked = 0; asked < 20; asked++) {
      pass(370)
      ask()
    }
    expect(Math.abs(error())).toBeLessThanOrEqual(100)
  },
)

test('a right clock stays right on a slow line, and while the phone sleeps', () => {
  for (const ms of [100, 20_000, 3000, 59_000]) {
    ask(ms)
    expect(error()).toBe(0)
    sleep(DAY)
    expect(error()).toBe(0)
  }
  ask(10_000, () => sleep(DAY))
  expect(error()).toBe(0)
})

test.each([
  ['right, from days ahead', 3 * DAY, 0],
  ['back by minutes', 0, -600 * SECOND],
  ['right, from days behind', -3 * DAY, 0],
  ['ahead by seconds', 0, 9 * SECOND],
])('a clock that is set %s is right again with the next answer', (_, from, to) => {
  setPhone(from)
  ask()
  pass(5000)
  setPhone(to)
  // Time does not run backwards, so the app need not wait for an answer here.
  if (to < from) expect(Math.abs(error())).toBeLessThanOrEqual(2100)
  ask()
  expect(Math.abs(error())).toBeLessThanOrEqual(1100)

  setPhone(from)
  ask()
  ask(4000, () => setPhone(to))
  ask()
  expect(Math.abs(error())).toBeLessThanOrEqual(1100)
})

test('a time is impossible only once the service has told its own', () => {
  setPhone(3 * DAY)
  const written = clock.serviceNow()
  setPhone(0)
  expect(clock.isAheadOfService(written)).toBe(false)
  ask()
  expect(clock.isAheadOfService(written)).toBe(true)
  expect(clock.isAheadOfService(serviceTime + 50 * SECOND)).toBe(false)
})
