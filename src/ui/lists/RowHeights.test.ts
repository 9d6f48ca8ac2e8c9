import { expect, test } from 'vitest'
import { RowHeights } from './RowHeights'

const SCREEN = 800
const COUNT = 100

function rowsOfHeight(height: number): RowHeights {
  const heights = new RowHeights()
  for (let row = 0; row < COUNT; row++) heights.set(row, height)
  return heights
}

/**
 * Scrolls by `step` pixels a frame, and gives the rows that are drawn after each frame and how many of them are new.
 */
function scroll(heights: RowHeights, from: number, step: number) {
  let drawn = heights.between(from, from + SCREEN, COUNT)
  return Array.from({ length: 60 }, (_, frame) => {
    const top = from + step * frame
    const before = drawn
    drawn = heights.next(drawn, { top, bottom: top + SCREEN }, COUNT)
    const fresh = Math.max(0, drawn.end - before.end) + Math.max(0, before.start - drawn.start)
    return { drawn, fresh, inSight: heights.between(top, top + SCREEN, COUNT) }
  })
}

test('rows never drawn count as much as the others; the first one is no measure, and may be empty', () => {
  const heights = new RowHeights()
  heights.set(0, 0)
  heights.set(1, 100)
  heights.set(2, 300)
  heights.set(1, 200)
  expect([0, 1, 2, 3, 99].map((row) => heights.of(row))).toEqual([0, 200, 300, 250, 250])
  expect(heights.between(0, 400, COUNT)).toEqual({ start: 1, end: 3 })
  expect(heights.between(1e6, 1e6, COUNT)).toEqual({ start: 99, end: 100 })
})

test.each([
  ['down past high rows', 300, 0, 200, 1],
  ['up past high rows', 300, 20_000, -200, 1],
  ['past low rows', 50, 0, 60, 4],
])('scrolling %s draws few of them at once, all before they are in sight', (_, height, from, step, most) => {
  for (const { drawn, fresh, inSight } of scroll(rowsOfHeight(height), from, step)) {
    expect(fresh).toBeLessThanOrEqual(most)
    expect(drawn.start).toBeLessThanOrEqual(inSight.start)
    expect(drawn.end).toBeGreaterThanOrEqual(inSight.end)
    expect((drawn.end - drawn.start) * height).toBeLessThanOrEqual(SCREEN + 2 * 400 + 2 * height)
  }
})

test('after a jump only what is in sight is drawn', () => {
  const next = rowsOfHeight(50).next({ start: 0, end: 22 }, { top: 3000, bottom: 3800 }, COUNT)
  expect(next).toEqual({ start: 60, end: 76 })
})
