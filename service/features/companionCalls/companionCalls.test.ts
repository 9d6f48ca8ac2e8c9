import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SeededRandom } from '../../people/random'
import { World } from '../../world'
import { callLogs } from '../calls/callLogs'
import { companionStore } from '../companions/CompanionStore'
import { CallTalk } from './callWords'
import { billOf, ongoingTalks } from './OngoingTalks'

const pushes: unknown[] = []
let world: World
let isThere = true

beforeEach(() => {
  vi.useFakeTimers()
  pushes.length = 0
  isThere = true
  world = new World()
  world.im = {
    ...world.im,
    isConnected: () => isThere,
    push: (_, event, { enough }) => void pushes.push([event, enough]),
  }
})
afterEach(() => void vi.useRealTimers())

const user = () => world.personByPhone('13800000002') ?? expect.fail()
const begin = () => {
  const companion = [...world.people.values()].find(({ kind }) => kind === 'ai') ?? expect.fail()
  return ongoingTalks(world).begin(user(), companion)
}
/** Changes the user's balance to this number of coins. */
const haveCoins = (coins: number) => {
  const { ledger } = world
  ledger.add(user().id, '充值', { coins: coins - ledger.coinsOf(user().id) })
}

test.each([
  [0, 0],
  [2, 0],
  [5, 1],
  [62, 1],
  [65, 2],
  [590, 10],
])('%i seconds cost %i minutes', async (seconds, minutes) => {
  haveCoins(10_000)
  const call = begin()
  await vi.advanceTimersByTimeAsync(seconds * 1000)
  ongoingTalks(world).end(call)
  expect(billOf(call)).toMatchObject({ duration: seconds, totalBeans: minutes * call.price })
  expect(world.ledger.coinsOf(user().id)).toBe(10_000 - minutes * call.price)
  // The app has given up the shortest by itself: the user knows of no such call.
  const isLogged = callLogs(world)
    .of(user().id)
    .some(({ friendId }) => friendId === call.companion.id)
  expect(isLogged).toBe(seconds > 0)
})

test('who runs out of coins is told, and has a minute to buy some', async () => {
  haveCoins(25)
  const call = begin()
  await vi.advanceTimersByTimeAsync(70_000)
  expect(pushes).toEqual([['NetCallBalanceRemind', 'False']])
  haveCoins(call.price * 2)
  await vi.advanceTimersByTimeAsync(2000)
  expect([pushes.at(-1), call.endedAt]).toEqual([['NetCallBalanceRemind', 'True'], null])
  await vi.advanceTimersByTimeAsync(200_000)
  expect([call.endedAt === null, world.ledger.coinsOf(user().id)]).toEqual([false, 0])
  expect(() => begin()).toThrow('余额不足')
})

test.each([
  ['the app is gone', 15, false],
  ['nobody says anything', 600, true],
])('a call ends when %s for %i seconds', async (_what, seconds, app) => {
  haveCoins(10_000)
  const call = begin()
  isThere = app
  await vi.advanceTimersByTimeAsync((seconds - 2) * 1000)
  expect(call.endedAt).toBeNull()
  await vi.advanceTimersByTimeAsync(4000)
  expect(call.endedAt).toBeTruthy()
})

test('a call ends when the companion is deleted, before it takes further coins', async () => {
  haveCoins(10_000)
  const call = begin()
  await vi.advanceTimersByTimeAsync(62_500)
  companionStore(world).delete(call.companion.id)
  await vi.advanceTimersByTimeAsync(1000)
  expect([call.endedAt !== null, call.coins]).toEqual([true, call.price])
})

test('companions greet first, then say nothing twice in ten turns, most of them in a way of their own', () => {
  const all = [...world.people.values()].filter(({ kind }) => kind === 'ai')
  const talks = all.map(({ id }) => {
    const companion = companionStore(world).find(id) ?? expect.fail()
    const talk = new CallTalk(companion, new SeededRandom(1))
    expect(talk.answerTo(3)).toBe(companion.character.prologue)
    const said = Array.from({ length: 9 }, (_, turn) => talk.answerTo(turn % 3 === 0 ? 1 : 5))
    expect(new Set(said).size).toBe(said.length)
    return said.join()
  })
  expect(new Set(talks).size).toBeGreaterThan(10)
})
