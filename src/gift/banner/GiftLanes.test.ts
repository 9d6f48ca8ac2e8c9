import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SendGiftEvent } from '../giftEvents'
import { GiftLanes } from './GiftLanes'

let lanes: GiftLanes
const gift = (giftId: number, times = 1) => SendGiftEvent.make({ userId: 8, nickname: '她', giftId, times })
const shown = () =>
  (['top', 'bottom'] as const).map((lane) => {
    const banner = lanes.state[lane]
    return banner && `${banner.gift.giftId}x${banner.count} ${banner.phase}`
  })
const pass = (ms: number) => vi.advanceTimersByTime(ms)

beforeEach(() => {
  vi.useFakeTimers()
  lanes = new GiftLanes()
})
afterEach(() => {
  lanes.stop()
  vi.useRealTimers()
})

test('a banner comes, stays and goes', () => {
  lanes.offer(gift(1, 0))
  const course: unknown[] = []
  for (const ms of [299, 1, 2099, 1, 299, 1]) {
    pass(ms)
    course.push(shown()[1])
  }
  expect(course).toEqual(['1x1 entering', '1x1 shown', '1x1 shown', '1x1 leaving', '1x1 leaving', null])
})

test('each gift of a combo counts up and lets the banner stay anew, also one that is leaving', () => {
  lanes.offer(gift(1))
  const id = lanes.state.bottom?.id
  pass(2000)
  lanes.offer(gift(1, 2))
  pass(2399)
  expect(shown()).toEqual([null, '1x2 shown'])
  pass(100)
  expect(shown()).toEqual([null, '1x2 leaving'])
  lanes.offer(gift(1, 3))
  pass(2399)
  expect(shown()).toEqual([null, '1x3 shown'])
  expect(lanes.state.bottom?.id).toBe(id)
  pass(301)
  expect(shown()).toEqual([null, null])
})

test('two lanes show two gifts; the others wait, stay shorter, and count up while they wait', () => {
  for (const one of [gift(1), gift(2), gift(3), gift(4), gift(3, 2)]) lanes.offer(one)
  expect(shown()).toEqual(['2x1 entering', '1x1 entering'])
  pass(2700)
  expect(shown()).toEqual(['4x1 entering', '3x2 entering'])
  pass(2700)
  expect(shown()).toEqual([null, null])
})

test('who sends another gift in between has both banners at a time', () => {
  lanes.offer(gift(1))
  lanes.offer(gift(2))
  lanes.offer(gift(1, 2))
  expect(shown()).toEqual(['2x1 entering', '1x2 entering'])
})
