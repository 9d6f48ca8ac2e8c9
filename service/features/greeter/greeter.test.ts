import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { blocks } from '../../people/pairs'
import { World } from '../../world'
import { greeter } from './greeter'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('strangers are greeted in the name of those who want it, but nobody whom they have blocked', () => {
  const world = new World()
  const greeted = new Set<number>()
  world.im = { ...world.im, isConnected: () => true, push: (userId) => void greeted.add(userId) }
  const [one, other] = ['13800000002', '13800000004'].map((phone) => world.personByPhone(phone))
  if (!one || !other) return expect.unreachable()
  const wish = (on: boolean) => {
    one.wishes = { ...one.wishes, redPacketMsg: on }
  }
  const stop = greeter.parts.start?.(world)
  wish(true)
  vi.advanceTimersByTime(600_000)
  expect([...greeted]).toEqual([one.id])
  greeted.clear()
  for (const { id } of world.people.values()) blocks(world).set(one.id, id, true)
  vi.advanceTimersByTime(600_000)
  expect([...greeted]).toEqual([])
  for (const { id } of world.people.values()) blocks(world).set(one.id, id, false)
  vi.advanceTimersByTime(600_000)
  expect([...greeted]).toEqual([one.id])
  wish(false)
  greeted.clear()
  vi.advanceTimersByTime(600_000)
  expect([...greeted]).toEqual([])
  stop?.()
})
