import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type Frame, playFrames } from './playFrames'

const open = new Set<number>()
let shown: string[]
let clock: number

beforeEach(() => {
  vi.useFakeTimers()
  open.clear()
  shown = []
  clock = performance.now()
})
afterEach(() => vi.useRealTimers())

interface Picture extends Frame {
  readonly index: number
}

/** Plays frames with these durations in ms. Decoding takes its time, and may fail. */
function play(
  durations: (number | null)[],
  { loopCount = 1, decodeMs = 0, fails = [] as number[], life = new AbortController() } = {},
) {
  let made = 0
  const decode = async (index: number): Promise<Picture> => {
    await new Promise((done) => setTimeout(done, decodeMs))
    const number = made++
    if (fails.includes(number)) throw new Error('broken')
    open.add(number)
    const duration = durations[index] ?? null
    return { index, duration: duration === null ? null : duration * 1000, close: () => open.delete(number) }
  }
  const show = ({ index }: Picture) => void shown.push(`${index}@${Math.round(performance.now() - clock)}`)
  const end = playFrames({ count: durations.length, decode }, { loopCount, show, signal: life.signal })
  const outcome = end.then(
    () => `over@${Math.round(performance.now() - clock)}`,
    (error: Error) => error.name,
  )
  return { outcome, life }
}

test('each picture stands for its time, all rounds long, and the last one too', async () => {
  const { outcome } = play([100, 50], { loopCount: 2 })
  await vi.advanceTimersByTimeAsync(1000)
  expect([shown, await outcome, open.size]).toEqual([['0@0', '1@100', '0@150', '1@250'], 'over@300', 0])
})

test('a slow decoder makes no later picture late; those without a time stand for a thirtieth of a second', async () => {
  const { outcome } = play([null, 0, 100], { decodeMs: 60 })
  await vi.advanceTimersByTimeAsync(1000)
  expect([shown, await outcome]).toEqual([['0@60', '1@120', '2@180'], 'over@226'])
})

test('a single picture is over at once, also when it should go on for ever', async () => {
  const { outcome } = play([100], { loopCount: 0 })
  await vi.advanceTimersByTimeAsync(0)
  expect([shown, await outcome]).toEqual([['0@0'], 'over@0'])
})

test('a picture that fails ahead of its time is tried again when it is due; then the animation is broken', async () => {
  const good = play([50, 50], { fails: [1], decodeMs: 10 })
  await vi.advanceTimersByTimeAsync(200)
  expect([shown, await good.outcome]).toEqual([['0@10', '1@70'], 'over@110'])
  const bad = play([50, 50], { fails: [1, 2] })
  await vi.advanceTimersByTimeAsync(200)
  expect([await bad.outcome, open.size]).toEqual(['Error', 0])
})

test.each([10, 110, 130])('ended after %i ms it shows nothing more and keeps no picture', async (ms) => {
  const { outcome, life } = play([100, 100], { loopCount: 0, decodeMs: 40 })
  await vi.advanceTimersByTimeAsync(ms)
  const before = shown.length
  life.abort()
  await vi.advanceTimersByTimeAsync(1000)
  expect([await outcome, shown.length, open.size]).toEqual(['AbortError', before, 0])
})
