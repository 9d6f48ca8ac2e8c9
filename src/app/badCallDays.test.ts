// Imported first: puts stand-ins in place of modules that the others load.
import '~/im/testMessaging'

import { afterEach, expect, test } from 'vitest'
import { receiveCall } from '~/call/incoming/receiveCall'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { createCall } from '~/call/placing/createCall'
import { completeCallRecords } from '~/call/records/completeCallRecords'
import { agoraService } from '~/call/rtc/AgoraService'
import { callProvider } from '~/call/state/CallProvider'
import { KeyValueStore } from '~/core/KeyValueStore'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { publishServerEvent } from '~/im/events/serverEvents'
import { contentOf } from '~/im/models/ChatMessage'
import { logIn, pass, takePhone, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { seededRandom } from '~/platform/fake/faultSchedule'
import { Refusal } from '../../service/call'
import type { Handler } from '../../service/feature'
import { calls as callService } from '../../service/features/calls/calls'
import { billOf, type OngoingCall, ongoingCalls } from '../../service/features/calls/OngoingCalls'
import { joinCall } from '../../service/features/calls/testLine'
import type { Person } from '../../service/people/Person'
import { World } from '../../service/world'

/** The number of days; `CALL_DAYS=50` makes 2,500 calls. */
const DAYS = Number(process.env.CALL_DAYS ?? 4)
const CALLS_A_DAY = 50

const endpoints = callService.parts.endpoints ?? {}
const steps = ['create', 'info', 'accept', 'refuse', 'cancel', 'busy', 'hangUp', 'result']

/**
 * A user who calls and is called on a bad day: requests, answers and pushes are lost, late and doubled. The service is
 * the real one, without the way to it.
 */
class Day {
  readonly place = new World()
  readonly me: Person
  readonly #random
  /** All calls that the service knows. */
  readonly calls: OngoingCall[] = []
  isBad = true

  constructor(seed: number) {
    this.#random = seededRandom(seed)
    this.me = this.place.personByPhone(seed % 2 ? '13800000001' : '13800000002') ?? expect.fail()
    for (const person of this.place.people.values()) person.chatty = false
    const service = ongoingCalls(this.place)
    const ring = service.ring.bind(service)
    service.ring = (...args) => {
      const call = ring(...args)
      this.calls.push(call)
      openLine(this, call)
      return call
    }
    this.place.im = {
      ...this.place.im,
      isConnected: () => true,
      push: (to, event, data) => this.#push(to, event, data),
    }
  }

  chance = (share: number) => this.#random() < share
  pick = <T>(things: readonly T[]): T => things[Math.floor(this.#random() * things.length)] as T
  wait = (longest: number) => sleep(this.#random() * longest)

  async begin(): Promise<void> {
    await takePhone({ users: { [`t${this.me.id}`]: String(this.me.id) } })
    for (const step of steps) {
      world.answers.set(step, (body) =>
        this.#ask(`social/friend/netcall/${step}`, body as Record<string, string>),
      )
    }
    await logIn(this.me.id)
    await pass(1000)
  }

  /** Delivers an event of the service, as messaging does: everything arrives in the end, now and then twice. */
  async #push(to: number, event: string, data: Record<string, unknown>): Promise<void> {
    if (to !== this.me.id) return
    for (let time = 0; time < (this.isBad && this.chance(0.1) ? 2 : 1); time++) {
      await this.wait(500)
      if (event === 'NetCallReceive') void receiveCall(Number(data.callId))
      else publishServerEvent(event, data as never)
    }
  }

  async #ask(path: string, body: Record<string, string>): Promise<unknown> {
    const lose = async () => {
      await this.wait(this.isBad ? 800 : 10)
      if (this.isBad && this.chance(0.08)) throw new TransportError('connectionError')
    }
    await lose()
    const { place, me } = this
    const call = { path, body, files: new Map(), common: new Map(), world: place, origin: 'http://a/', me }
    try {
      const session = { id: '', userId: me.id, imToken: '' }
      const answer = await (endpoints[path] as Handler)({ ...call, session })
      await lose()
      return answer ?? null
    } catch (error) {
      if (error instanceof Refusal) throw new ApiError(error.code, error.message, error.errorData)
      throw error
    }
  }
}

/** Puts the service's line of a call behind the user's phone. */
function openLine(day: Day, call: OngoingCall): void {
  const { answer } = world.platform.rtc
  answer.joinChannel = async () => {
    await day.wait(500)
    joinCall(day.place, call, day.me.id)
    void arrive(day, call)
  }
  answer.leaveChannel = async () => call.channel.get(day.me.id)?.close()
}

/** The other party comes into the channel, if both may be there. */
async function arrive(day: Day, call: OngoingCall): Promise<void> {
  const peer = call.caller === day.me ? call.receiver : call.caller
  await day.wait(1000)
  if (call.acceptedAt !== null && call.channel.has(day.me.id))
    world.platform.rtc.tell({ type: 'onUserJoined', uid: peer.id })
}

/** Has the user call somebody, who takes the call, refuses, or lets it ring. */
async function callSomebody(day: Day, friend: Person): Promise<void> {
  const option = NetCallPrice.make({ action: 'Call', callType: day.pick(['Video', 'Voice']) })
  const request = { userId: friend.id, source: 'Chat', media: 'All' } as const
  await createCall(option, request, userScope.signal)
  const call = day.calls.at(-1)
  if (!call || call.receiver !== friend || call.result) return
  await day.wait(day.chance(0.1) ? 70_000 : 8000)
  if (day.chance(0.15)) ongoingCalls(day.place).end(call, 'refused', friend)
  if (day.chance(0.1)) void callProvider().hangUp()
  if (call.result) return
  ongoingCalls(day.place).accept(call)
  await arrive(day, call)
  await talk(day, call, friend)
}

/** Has somebody call the user, who takes the call, refuses, or lets it ring; the caller may give up meanwhile. */
async function beCalled(day: Day, friend: Person): Promise<void> {
  const call = ongoingCalls(day.place).ring(friend, day.me, day.chance(0.5))
  await day.wait(day.chance(0.1) ? 80_000 : 8000)
  const taken = day.chance(0.8) ? callProvider().acceptCall() : callProvider().endCall('localRefuse')
  if (day.chance(0.15)) {
    await day.wait(1500)
    if (call.acceptedAt === null) ongoingCalls(day.place).end(call, 'cancelled', friend)
  }
  await taken
  await talk(day, call, friend)
}

async function talk(day: Day, call: OngoingCall, friend: Person): Promise<void> {
  await day.wait(200_000)
  const { rtc } = world.platform
  const ends = [
    () => callProvider().hangUp(),
    () => ongoingCalls(day.place).end(call, 'finished', friend),
    () => rtc.tell({ type: 'onUserOffline', uid: friend.id, dropped: true }),
    () => rtc.tell({ type: 'onConnectionLost' }),
  ]
  void day.pick(ends)()
  if (day.chance(0.2)) void day.pick(ends)()
}

// The next test's phone has an engine of its own.
afterEach(() => agoraService.release())

const recordsWith = (friend: Person) =>
  world.engine.store
    .history('private', String(friend.id), 0, 1000)
    .map((message) => contentOf(parseImMessage(message), 'PhoneRecord'))
    .filter((record) => record !== null)

test.each(Array.from({ length: DAYS }, (_, i) => i + 1))(
  'what was paid, what was earned and what the chats say agree to the coin after calls on bad day %i',
  async (seed) => {
    const day = new Day(seed)
    await day.begin()
    const friends = [...day.place.people.values()].filter(
      ({ sex, kind, phone }) => sex !== day.me.sex && kind === 'human' && !phone,
    )
    for (let i = 0; i < CALLS_A_DAY; i++) {
      if (day.place.ledger.coinsOf(day.me.id) < 500) day.place.ledger.add(day.me.id, '充值', { coins: 1500 })
      const one = day.chance(0.5) ? callSomebody : beCalled
      let isDone = false
      void one(day, day.pick(friends)).then(() => {
        isDone = true
      })
      while (!isDone) await pass(1000)
      // After this time callers have given up, and the service has noticed people who stay away.
      await pass(90_000)
      const { phase } = callProvider().state
      expect([phase === 'ended' || phase === 'idle', world.platform.rtc.microphoneOn]).toEqual([true, false])
    }
    day.isBad = false
    for (let connects = 0; connects < 3; connects++) {
      void completeCallRecords(userScope.signal)
      await pass(60_000)
    }
    expect(KeyValueStore.current.read('EXCEPTION_MESSAGE_LIST') ?? []).toEqual([])

    const sum = (numbers: number[]) => numbers.reduce((all, one) => all + one, 0)
    const { ledger } = day.place
    const lines = ledger.linesOf(day.me.id).filter(({ title }) => title.includes('通话'))
    const paid = day.calls.filter(({ payer }) => payer === day.me).map(({ totalCoins }) => totalCoins)
    const earned = day.calls.filter(({ earner }) => earner === day.me).map(({ earned }) => earned)
    expect([0 - sum(lines.map(({ coins }) => coins)), sum(lines.map(({ cash }) => cash))]).toEqual([
      sum(paid),
      sum(earned),
    ])
    expect(sum(paid) + sum(earned)).toBeGreaterThan(0)

    const wrong = day.calls.flatMap((call) => {
      const { billUserId, duration, totalBeans, presentCash } = billOf(call)
      const records = recordsWith(call.caller === day.me ? call.receiver : call.caller)
      const said = records.filter(({ callId }) => callId === call.id)
      const right =
        said.length === 1 &&
        said[0]?.totalBeans === totalBeans &&
        said[0].duration === duration &&
        said[0].presentCash === (billUserId === day.me.id ? '' : presentCash)
      const isFine = totalBeans > 0 ? right : said.length < 2 && !said[0]?.totalBeans
      return isFine ? [] : [{ bill: billOf(call), result: call.result, by: call.caller === day.me, said }]
    })
    expect(wrong).toEqual([])
  },
)
