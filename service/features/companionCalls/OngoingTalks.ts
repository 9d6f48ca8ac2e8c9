import { refuse } from '../../call'
import { companionGone } from '../../people/friendOf'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { logCall } from '../calls/callLogs'
import { companionStore } from '../companions/CompanionStore'
import { chatCards } from '../companions/chatCards'
import { CallTalk } from './callWords'

const LOOK_MS = 1000
const MINUTE = 60_000
/** A call that ends within this time costs nothing. */
const FREE_MS = 3000
/** A call ends when the user's app is gone for longer. */
const AWAY_MS = 15_000
/** A call ends when the user says nothing for so long: the app may never have heard that the call was taken. */
const SILENT_MS = 10 * MINUTE
const FIRST_ID = 900_001

/** A call of a user with a companion. */
export interface CompanionCall {
  readonly id: number
  readonly caller: Person
  readonly companion: Person
  /** Coins a minute. */
  readonly price: number
  readonly talk: CallTalk
  readonly startedAt: number
  /** When the call has ended, in ms since the epoch; null while it goes on. */
  endedAt: number | null
  paidUntil: number
  coins: number
  /** Whether the user has been told that the coins don't suffice for the next minute. */
  isShort: boolean
  /** When the user's app was last connected. */
  lastSeen: number
  /** When the user has last said something. */
  lastHeard: number
}

/** What a call costs, in coins a minute; nothing for a user with a card for the companion. */
export const priceOf = (world: World, me: Person, { id }: Person): number =>
  chatCards(world).endOf(me.id, id) === null ? 10 + 5 * (id % 4) : 0

/** The calls with companions; each takes its price minute by minute. */
class OngoingTalks {
  readonly #calls = new Map<number, CompanionCall>()
  readonly #timers = new Map<number, ReturnType<typeof setTimeout>>()
  readonly #random = new SeededRandom(31)

  constructor(private readonly world: World) {}

  /** Finds a call by its id; null when there is no such call, or when it is another user's. */
  find(id: number, user: Person): CompanionCall | null {
    const call = this.#calls.get(id)
    return call?.caller === user ? call : null
  }

  /** The call in which the user is. */
  of(user: Person): CompanionCall | undefined {
    return [...this.#calls.values()].find(({ caller, endedAt }) => caller === user && endedAt === null)
  }

  begin(caller: Person, companion: Person): CompanionCall {
    this.endOf(caller)
    const price = priceOf(this.world, caller, companion)
    if (this.world.ledger.coinsOf(caller.id) < price) throw refuse(1001, '余额不足')
    const character = companionStore(this.world).find(companion.id)
    if (!character) throw companionGone()
    const now = this.world.now()
    const call: CompanionCall = {
      ...{ id: FIRST_ID + this.#calls.size, caller, companion, price },
      ...{ talk: new CallTalk(character, this.#random), startedAt: now, endedAt: null },
      ...{ paidUntil: now + FREE_MS, coins: 0, isShort: false, lastSeen: now, lastHeard: now },
    }
    this.#calls.set(call.id, call)
    this.#lookAfter(call)
    return call
  }

  /** Ends a call; does nothing when the call has ended already. */
  end(call: CompanionCall): void {
    if (call.endedAt !== null) return
    call.endedAt = this.world.now()
    clearTimeout(this.#timers.get(call.id))
    this.#timers.delete(call.id)
    const { caller, companion: receiver } = call
    const { duration } = billOf(call)
    // One that is over at once was given up by the app, and the user has never been in it.
    if (duration > 0) logCall(this.world, { caller, receiver, isVideo: false, duration }, 'finished')
  }

  /** Ends the call in which the user is, if there is one: an account has one call at a time. */
  endOf(user: Person): void {
    const call = this.of(user)
    if (call) this.end(call)
  }

  stop(): void {
    for (const timer of this.#timers.values()) clearTimeout(timer)
  }

  /**
   * Looks after a call each second. A minute is paid for when it begins; without coins the companion waits a minute for
   * new ones.
   */
  #lookAfter(call: CompanionCall): void {
    const { world } = this
    const { id, caller, companion, price } = call
    // Its maker has deleted the companion meanwhile.
    if (!companionStore(world).find(companion.id)) return void this.end(call)
    const now = world.now()
    if (world.im.isConnected(caller.id)) call.lastSeen = now
    if (now >= call.paidUntil && world.ledger.pay(caller.id, price, 'AI语音通话', companion.id)) {
      call.paidUntil = now + MINUTE
      call.coins += price
    }
    const isGone = now - call.lastSeen >= AWAY_MS || now - call.lastHeard >= SILENT_MS
    if (isGone || now >= call.paidUntil + MINUTE) {
      this.end(call)
      return
    }
    this.#remind(call, now)
    this.#timers.set(id, setTimeout(() => this.#lookAfter(call), LOOK_MS).unref())
  }

  #remind(call: CompanionCall, now: number): void {
    const isShort = this.world.ledger.coinsOf(call.caller.id) < call.price
    if (isShort === call.isShort) return
    call.isShort = isShort
    this.world.im.push(call.caller.id, 'NetCallBalanceRemind', {
      callId: call.id,
      duration: isShort ? Math.ceil((call.paidUntil + MINUTE - now) / 1000) : 0,
      tips: isShort ? '充值后可继续通话' : '',
      enough: isShort ? 'False' : 'True',
      freeUser: 'False',
      userIds: [call.caller.id],
    })
  }
}

export const ongoingTalks = perWorld((world) => new OngoingTalks(world))

/** What a call has cost. */
export const billOf = ({ id, caller, startedAt, endedAt, coins }: CompanionCall) => ({
  callId: id,
  billUserId: caller.id,
  duration: endedAt === null ? 0 : Math.round((endedAt - startedAt) / 1000),
  totalBeans: coins,
  presentCash: '',
})
