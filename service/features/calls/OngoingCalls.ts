import { randomBytes } from 'node:crypto'
import type { WebSocket } from 'ws'
import type { ServerEventKind } from '~/im/events/serverEventKinds'
import { refuse } from '../../call'
import { yuanText } from '../../Ledger'
import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { perWorld, type World } from '../../world'
import { type CallResult, logCall } from './callLogs'
import { priceOf, takeDueCoins } from './callMoney'
import { rememberFreeCall } from './callPrices'
import { tellTopics } from './callTopics'

/** How long a call rings before the service gives it up. The caller's app gives it up sooner, unless it has gone. */
const RINGING_MS = 70_000
const LOOK_MS = 1000
/** How long somebody may not be heard of before the call ends. */
const AWAY_MS = 15_000
/** How long a call with free time costs nothing. */
const FREE_SECONDS = 60

/** A call from its first ring on. It is kept long after its end: the apps still ask for its bill. */
export interface OngoingCall {
  readonly id: number
  readonly caller: Person
  readonly receiver: Person
  readonly isVideo: boolean
  readonly payer: Person
  readonly earner: Person
  /** Coins a minute. */
  readonly price: number
  /** What has lowered the price, in words; "" for nothing. */
  readonly discount: string
  /** How many seconds at the call's beginning cost nothing. */
  readonly freeSeconds: number
  /** The token that lets each party into the channel, by user. */
  readonly tokens: ReadonlyMap<number, string>
  /** The lines of the apps that are in the channel, by user. */
  readonly channel: Map<number, WebSocket>
  /** When each user was last heard of since the call was taken, in ms since the epoch. */
  readonly lastSeen: Map<number, number>
  /** The users whose picture the other party may not see. */
  readonly covered: Set<number>
  /** When the call was taken, in ms since the epoch; null while it rings. */
  acceptedAt: number | null
  result: CallResult | null
  /** How long the two have talked, in seconds. */
  duration: number
  paidMinutes: number
  totalCoins: number
  /** What the call has earned, in fen. */
  earned: number
  /** Whether the two have been told that the payer cannot pay the next minute. */
  isShort: boolean
  toldTopics: number
}

/** All calls. Tells the two parties each step of their call, and takes its price minute by minute. */
class OngoingCalls {
  readonly #calls = new Map<number, OngoingCall>()
  readonly #timers = new Map<number, ReturnType<typeof setTimeout>>()

  constructor(private readonly world: World) {}

  /** Finds a call by its id; refuses the request of a user who is no party of the call. */
  find(id: number, user: Person): OngoingCall {
    const call = this.#calls.get(id)
    if (!call || !partiesOf(call).includes(user)) throw refuse(400, '通话不存在')
    return call
  }

  byToken(token: string): { call: OngoingCall; user: Person } | null {
    for (const call of this.#calls.values()) {
      const user = partiesOf(call).find(({ id }) => call.tokens.get(id) === token)
      if (user && !call.result) return { call, user }
    }
    return null
  }

  /** Whether the two are talking to each other just now. */
  areTalking(one: Person, other: Person): boolean {
    const call = this.#callOf(one)
    return call !== undefined && call.acceptedAt !== null && partiesOf(call).includes(other)
  }

  /** The calls in which the two have talked to each other, the oldest first; not the present one. */
  talksBetween(one: Person, other: Person): OngoingCall[] {
    return [...this.#calls.values()].filter(
      (call) => call.result === 'finished' && [one, other].every((party) => partiesOf(call).includes(party)),
    )
  }

  ring(caller: Person, receiver: Person, isVideo: boolean, isFree = false): OngoingCall {
    const { payer, earner, price, discount } = priceOf(this.world, caller, receiver, isVideo)
    if (blocks(this.world).between(caller.id, receiver.id)) throw refuse(1403, '对方忙')
    if (!(isVideo ? receiver.takesVideoCalls : receiver.takesVoiceCalls)) {
      throw refuse(400, `对方暂不接听${isVideo ? '视频' : '语音'}通话`)
    }
    const back = this.#callOf(caller)
    if (back?.caller === receiver && back.acceptedAt === null) {
      // Each has called the other: they are busy for each other.
      this.end(back, 'busy', caller)
      throw refuse(2806, '对方忙')
    }
    // The caller's app hasn't heard that this call rings: the answer was lost, and the user calls once more.
    if (back && isUnheard(back, caller)) this.end(back, 'cancelled', null)
    else if (back) throw refuse(400, '正在通话中，请稍后再试')
    if (this.#callOf(receiver)) throw refuse(2806, '对方忙')
    const freeSeconds = isFree && payer === caller ? FREE_SECONDS : 0
    if (payer === caller && !this.#canPay({ payer, price, freeSeconds })) throw refuse(2002, '余额不足')
    const call: OngoingCall = {
      ...{ id: 70_001 + this.#calls.size, caller, receiver, isVideo },
      ...{ payer, earner, price, discount, freeSeconds },
      tokens: new Map([caller, receiver].map(({ id }) => [id, randomBytes(18).toString('base64url')])),
      ...{ channel: new Map(), lastSeen: new Map(), covered: new Set() },
      ...{ acceptedAt: null, result: null, duration: 0, isShort: false, toldTopics: 0 },
      ...{ paidMinutes: 0, totalCoins: 0, earned: 0 },
    }
    this.#calls.set(call.id, call)
    this.#ringAt(call)
    this.#after(RINGING_MS, call, () => this.end(call, 'missed', null))
    return call
  }

  accept(call: OngoingCall): void {
    if (call.result || call.acceptedAt !== null) throw refuse(400, '通话已结束')
    if (!this.#canPay(call)) throw refuse(2002, '余额不足')
    call.acceptedAt = this.world.now()
    const { acceptedAt: startTime, payer, caller, receiver } = call
    if (call.freeSeconds > 0) rememberFreeCall(this.world, caller, receiver)
    this.#tell(partiesOf(call), 'NetCallAccept', call, { startTime, billUserId: payer.id })
    this.#goOn(call)
  }

  /** Ends a call and tells its parties; does nothing when the call has ended already. */
  end(call: OngoingCall, result: CallResult, by: Person | null): void {
    if (call.result) return
    clearTimeout(this.#timers.get(call.id))
    this.#timers.delete(call.id)
    takeDueCoins(this.world, call)
    call.result = result
    if (call.acceptedAt !== null) call.duration = Math.round((this.world.now() - call.acceptedAt) / 1000)
    for (const socket of call.channel.values()) socket.close(4404, 'The call is over')
    logCall(this.world, call, result)

    if (result === 'finished') {
      const event = by ? 'NetCallHangUp' : 'NetCallDisconnect'
      this.#tell(partiesOf(call), event, call, { ...billOf(call), hangUpId: by?.id ?? 0 })
    } else {
      // The receiver may have the app open several times: all of them stop ringing.
      const hears = by === call.caller ? [call.receiver] : partiesOf(call)
      this.#tell(hears, endEvents[result], call, { callUserId: call.caller.id })
    }
  }

  /** Ends a call for a party who leaves it, whatever has become of it meanwhile. */
  hangUp(call: OngoingCall, user: Person, by: Person | null = user): void {
    const isTaken = call.acceptedAt !== null
    this.end(call, isTaken ? 'finished' : call.caller === user ? 'cancelled' : 'refused', by)
  }

  /** Ends the call of a user whose app has lost its session. One that rings for them goes on ringing at the next app. */
  endSession(user: Person): void {
    const call = this.#callOf(user)
    if (!call) return
    if (call.acceptedAt === null && call.receiver === user) this.#ringAt(call)
    else this.hangUp(call, user, null)
  }

  /** Ends the call of a user with somebody whom they have blocked, also when the user's app is gone. */
  endBetween(user: Person, blocked: Person): void {
    const call = this.#callOf(user)
    if (call && partiesOf(call).includes(blocked)) this.hangUp(call, user, null)
  }

  /** Hides the person's picture in the present call, or shows it again. */
  cover(person: Person, isCovered: boolean): void {
    const call = this.#callOf(person)
    if (!call) throw refuse(400, '没有进行中的通话')
    if (isCovered) call.covered.add(person.id)
    else call.covered.delete(person.id)
    this.#tell(partiesOf(call), 'CommonMaskMsg', call, maskOf(person, isCovered))
  }

  stop(): void {
    for (const timer of this.#timers.values()) clearTimeout(timer)
  }

  #ringAt(call: OngoingCall): void {
    this.#tell([call.receiver], 'NetCallReceive', call, { callUserId: call.caller.id })
  }

  /** Whether the payer can begin the call: has the coins for a minute, has free time, or lives in the service. */
  #canPay({ payer, price, freeSeconds }: Pick<OngoingCall, 'payer' | 'price' | 'freeSeconds'>): boolean {
    return payer.phone === null || freeSeconds > 0 || this.world.ledger.coinsOf(payer.id) >= price
  }

  #callOf(user: Person): OngoingCall | undefined {
    return [...this.#calls.values()].find((call) => !call.result && partiesOf(call).includes(user))
  }

  /** Looks after a call each second, and ends it when the coins have run out or one of the two stays away. */
  #goOn(call: OngoingCall): void {
    const now = this.world.now()
    // An open line proves nothing: one that is dead stays open. The apps' answers say who is there.
    for (const socket of call.channel.values()) socket.ping()
    for (const { id, phone } of partiesOf(call)) if (phone === null) call.lastSeen.set(id, now)
    const isAway = ({ id }: Person) => now - (call.lastSeen.get(id) ?? call.acceptedAt ?? now) >= AWAY_MS
    if (partiesOf(call).some(isAway) || !takeDueCoins(this.world, call)) {
      this.end(call, 'finished', null)
    } else {
      tellTopics(this.world, call)
      this.#after(LOOK_MS, call, () => this.#goOn(call))
    }
  }

  #tell(
    parties: readonly Person[],
    event: ServerEventKind,
    call: OngoingCall,
    more: Record<string, unknown>,
  ) {
    for (const { id } of parties) this.world.im.push(id, event, { callId: call.id, userIds: [id], ...more })
  }

  #after(ms: number, call: OngoingCall, next: () => void) {
    clearTimeout(this.#timers.get(call.id))
    this.#timers.set(call.id, setTimeout(next, ms).unref())
  }
}

export const ongoingCalls = perWorld((world) => new OngoingCalls(world))

const isUnheard = ({ caller, acceptedAt, channel }: OngoingCall, user: Person) =>
  caller === user && acceptedAt === null && !channel.has(user.id)

export const partiesOf = ({ caller, receiver }: OngoingCall): readonly Person[] => [caller, receiver]

/** What a call has cost, as both apps are told. */
export const billOf = ({ id, payer, duration, totalCoins, earned }: OngoingCall) => ({
  callId: id,
  billUserId: payer.id,
  duration,
  totalBeans: totalCoins,
  presentCash: yuanText(earned),
})

/** What the app shows over a picture that the service has covered. */
export const maskOf = ({ id }: Person, isCovered: boolean) => ({
  maskUserId: id,
  show: isCovered ? 'T' : 'F',
  title: '画面已被遮挡',
  content: '画面涉嫌违规，调整后会自动恢复',
})

const endEvents: Readonly<Record<Exclude<CallResult, 'finished'>, ServerEventKind>> = {
  cancelled: 'NetCallCancel',
  missed: 'NetCallCancel',
  refused: 'NetCallRefuse',
  busy: 'NetCallBusy',
}
