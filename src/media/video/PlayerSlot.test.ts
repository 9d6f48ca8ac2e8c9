import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isForeground } from '~/core/appState'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { PlayerSlot, type SlotOwner } from './PlayerSlot'

let phone: FakePlatform
let slot: PlayerSlot
const list = new AbortController().signal
const a: SlotOwner = { page: list, key: 'trend_1' }
const b: SlotOwner = { page: list, key: 'trend_2' }
const urlOf = (name: string) => `https://cdn/${name}.mp4`
const loads = () => phone.video.players.map((player) => player.loads.map((url) => url.slice(12, -4)).join())
const playing = () => phone.video.alive.map((player) => player.state.playing)

beforeEach(() => {
  vi.useFakeTimers()
  phone = installFakePlatform()
  slot = new PlayerSlot()
})
afterEach(() => {
  slot.release()
  isForeground.set(true)
  vi.useRealTimers()
})

test('one player goes from film to film, and is given back when nobody takes it for 2 s', () => {
  slot.activate(a, urlOf('a'))
  slot.deactivate(a)
  slot.activate(b, urlOf('b'))
  expect([loads(), playing(), slot.state.owner]).toEqual([['a,b'], [true], b])
  slot.deactivate(b)
  vi.advanceTimersByTime(1999)
  expect(playing()).toEqual([false])
  slot.activate(b, urlOf('b'))
  vi.advanceTimersByTime(5000)
  expect([loads(), playing()]).toEqual([['a,b'], [true]])
  slot.deactivate(b)
  vi.advanceTimersByTime(2000)
  expect([playing(), slot.hasPlayer, slot.state.owner]).toEqual([[], false, null])
})

test('an owner that gives the player back late does not stop the next one, not even one with the same key', () => {
  const sameKey = { page: new AbortController().signal, key: a.key }
  slot.activate(a, urlOf('a'))
  slot.activate(sameKey, urlOf('a'))
  slot.deactivate(a)
  vi.advanceTimersByTime(5000)
  slot.releaseFrom(list)
  expect([playing(), loads(), slot.state.owner]).toEqual([[true], ['a'], sameKey])
  slot.releaseFrom(sameKey.page)
  expect([playing(), slot.hasPlayer]).toEqual([[], false])
})

test('a film that fails is tried again after 2, 4 and 6 s, and after 2 s once it has been seen', () => {
  slot.activate(a, urlOf('a'))
  const player = phone.video.player!
  const fail = () => player.tell({ failed: true, playing: false })
  for (const seconds of [2, 4, 6]) {
    fail()
    const before = player.loads.length
    vi.advanceTimersByTime(seconds * 1000 - 1)
    expect(player.loads).toHaveLength(before)
    vi.advanceTimersByTime(1)
    expect([player.loads.length, player.state.playing]).toEqual([before + 1, true])
  }
  player.tell({ drawn: true })
  fail()
  vi.advanceTimersByTime(2000)
  expect(player.loads).toHaveLength(5)
})

test.each([
  ['scrolls away', () => slot.deactivate(a)],
  ['is released', () => slot.release()],
  ['goes to the background', () => isForeground.set(false)],
])('nothing plays or loads any more after the film %s', (_, leave) => {
  slot.activate(a, urlOf('a'))
  const player = phone.video.player!
  leave()
  player.tell({ failed: true })
  player.tell({ failed: false, drawn: true })
  vi.advanceTimersByTime(60_000)
  expect([player.loads.length, player.state.playing, player.disposed]).toEqual([1, false, true])
})
