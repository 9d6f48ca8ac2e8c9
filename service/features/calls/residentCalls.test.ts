import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { orderedPerson } from '../../orderedPerson'
import type { Person } from '../../people/Person'
import { World } from '../../world'
import { callFile } from './callMedia'
import { ongoingCalls } from './OngoingCalls'
import { answerCall, ringBack } from './residentCalls'
import { joinCall } from './testLine'

let world: World
let him: Person
beforeEach(() => {
  vi.useFakeTimers()
  world = new World()
  him = world.personByPhone('13800000002') ?? expect.fail()
  world.ledger.add(him.id, '', { coins: 10_000 })
})
afterEach(() => vi.useRealTimers())

function callTo(nickname: string) {
  const call = ongoingCalls(world).ring(him, orderedPerson(world, nickname), true)
  const { send } = joinCall(world, call, him.id)
  answerCall(world, call)
  return { call, send }
}

test.each([
  ['桃子味的云', null, null],
  ['半糖去冰', 'refused', 'refused'],
  ['甜豆浆', 'busy', 'busy'],
  ['安安静静', null, null],
  ['小熊软糖', null, 'finished'],
])('%s: after two seconds %s, after fifteen more %s', (nickname, soon, later) => {
  const { call, send } = callTo(nickname)
  vi.advanceTimersByTime(2000)
  expect(call.result).toBe(soon)
  const isTaken = call.acceptedAt !== null
  expect([isTaken, send.mock.calls.length > 0]).toEqual(
    nickname === '安安静静' ? [false, false] : [!soon, !soon],
  )
  vi.advanceTimersByTime(15_000)
  expect(call.result).toBe(later)
})

test('all that the page needs to play somebody can be loaded', async () => {
  const { send } = callTo('桃子味的云')
  vi.advanceTimersByTime(2000)
  vi.useRealTimers()
  const { resident } = JSON.parse(send.mock.calls[0]?.[0] ?? '')
  const addresses = [resident.backdrop, ...resident.faces, ...resident.voice]
  expect(addresses.length).toBeGreaterThan(10)
  for (const address of addresses) {
    const name = address.replace('/cdn/calls/', '')
    const file = await callFile({ name, world, query: new URLSearchParams(), origin: '' })
    expect(file?.bytes.length, address).toBeGreaterThan(500)
  }
})

test('some ring whoever writes to them', () => {
  world.im = { ...world.im, isConnected: () => true, push: vi.fn() }
  const stop = ringBack(world)
  const content = { kind: 'text', text: '在吗' } as const
  world.tell('messageSent', { from: him.id, to: orderedPerson(world, '桃子味的云').id, content })
  vi.advanceTimersByTime(3000)
  expect(world.im.push).toHaveBeenCalledWith(him.id, 'NetCallReceive', expect.anything())
  stop()
})
