import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import { World } from '../../world'
import { billOf, type OngoingCall, ongoingCalls } from './OngoingCalls'
import { joinCall } from './testLine'

const MINUTE = 60_000

let world: World
let her: Person
let him: Person
let heard: string[]
let lines: ReturnType<typeof joinCall>[]

beforeEach(() => {
  vi.useFakeTimers()
  world = new World()
  her = world.personByPhone('13800000001') ?? expect.fail()
  him = world.personByPhone('13800000002') ?? expect.fail()
  // Friends would pay less.
  relations(world).end(her.id, him.id)
  heard = []
  world.im = {
    ...world.im,
    push: (to, event, { enough }) => to === him.id && heard.push(`${event} ${enough ?? ''}`.trim()),
  }
})
afterEach(() => vi.useRealTimers())

/** Lets a man call a woman; both are in the channel. */
function talk(isFree = false): OngoingCall {
  const call = ongoingCalls(world).ring(him, her, false, isFree)
  ongoingCalls(world).accept(call)
  lines = [her, him].map(({ id }) => joinCall(world, call, id))
  vi.advanceTimersByTime(1000)
  heard = []
  return call
}
const setCoins = (coins: number) =>
  world.ledger.add(him.id, '', { coins: coins - world.ledger.coinsOf(him.id) })

test('who runs out of coins is warned, then cut off, and pays no minute that has not begun', () => {
  setCoins(2 * her.voicePrice)
  const call = talk()
  vi.advanceTimersByTime(MINUTE + 1000)
  expect(heard).toEqual(['NetCallDeductBeans', 'NetCallBalanceRemind False'])
  vi.advanceTimersByTime(MINUTE)
  expect(heard.at(-1)).toBe('NetCallDisconnect')
  expect([call.result, call.duration, world.ledger.coinsOf(him.id)]).toEqual(['finished', 122, 0])
  expect(() => ongoingCalls(world).ring(him, her, false)).toThrow('余额不足')
})

test('who buys coins in time goes on talking', () => {
  setCoins(her.voicePrice)
  const call = talk()
  setCoins(500)
  vi.advanceTimersByTime(MINUTE + 5000)
  expect(heard).toEqual(['NetCallBalanceRemind True', 'NetCallDeductBeans'])
  expect(billOf(call).totalBeans).toBe(2 * her.voicePrice)
})

test('a first minute may be free', () => {
  setCoins(0)
  const call = talk(true)
  vi.advanceTimersByTime(MINUTE)
  expect(call.result).toBeNull()
  vi.advanceTimersByTime(2000)
  expect(billOf(call)).toMatchObject({ duration: 62, totalBeans: 0, presentCash: '' })
})

test.each([true, false])('who hangs up in the last second of a minute pays no other (free: %s)', (isFree) => {
  setCoins(1000)
  const call = talk(isFree)
  // The app's clock begins a little later, and its word takes a while.
  vi.advanceTimersByTime(MINUTE)
  ongoingCalls(world).end(call, 'finished', him)
  expect(billOf(call).totalBeans).toBe(isFree ? 0 : her.voicePrice)
})

test('a line may break for a moment; who stays away ends the call', () => {
  setCoins(1000)
  const call = talk()
  const leave = (ms: number) => {
    call.channel.get(her.id)?.close()
    vi.advanceTimersByTime(ms)
    joinCall(world, call, her.id)
  }
  vi.advanceTimersByTime(20_000)
  leave(5000)
  vi.advanceTimersByTime(10_000)
  expect(call.result).toBeNull()
  leave(20_000)
  expect([call.result, billOf(call).totalBeans]).toEqual(['finished', her.voicePrice])
})

test('nobody pays for a call in which the two have not met', () => {
  setCoins(1000)
  const call = ongoingCalls(world).ring(him, her, false)
  ongoingCalls(world).accept(call)
  joinCall(world, call, him.id)
  vi.advanceTimersByTime(20_000)
  expect([call.result, billOf(call).totalBeans, world.ledger.coinsOf(him.id)]).toEqual(['finished', 0, 1000])
})

test('nobody pays for time in which a line is dead, though it stays open', () => {
  setCoins(1000)
  const unheard = ongoingCalls(world).ring(him, her, false)
  joinCall(world, unheard, him.id).isDead = true
  ongoingCalls(world).accept(unheard)
  joinCall(world, unheard, her.id)
  vi.advanceTimersByTime(20_000)
  expect([unheard.result, billOf(unheard).totalBeans]).toEqual(['finished', 0])

  const call = talk()
  const wait = (dead: typeof lines, ms: number) => {
    for (const line of lines) line.isDead = dead.includes(line)
    vi.advanceTimersByTime(ms)
    return [call.result, billOf(call).totalBeans / her.voicePrice]
  }
  wait([], 54_000)
  expect(wait(lines.slice(0, 1), 14_000)).toEqual([null, 1])
  expect(wait([], 1000)).toEqual([null, 2])
  expect(wait(lines, 60_000)).toEqual(['finished', 2])
})

test('two who call each other at once are both busy', () => {
  setCoins(1000)
  const call = ongoingCalls(world).ring(him, her, false)
  expect(() => ongoingCalls(world).ring(her, him, true)).toThrow('对方忙')
  expect([call.result, heard]).toEqual(['busy', ['NetCallBusy']])
})

test('a user who has not heard that a call rings can call again, but not during a call', () => {
  setCoins(1000)
  const lost = ongoingCalls(world).ring(him, her, false)
  const call = ongoingCalls(world).ring(him, her, false)
  expect([lost.result, call.result]).toEqual(['cancelled', null])
  joinCall(world, call, him.id)
  expect(() => ongoingCalls(world).ring(him, her, false)).toThrow('正在通话中')
})
