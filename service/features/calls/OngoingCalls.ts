import { randomBytes } from 'node:crypto'
import type { WebSocket } from 'ws'
import type { ServerEventKind } from '~/im/events/serverEventKinds'
import { refuse } from '../../call'
import { yuanText } from '../../Ledger'
import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { perWorld, type World } from '../../world'
import { type CallResult, logCall } from './callLogs'

const MINUTE = 60_000
/** After this time a call is given up for a caller whose app has gone. */
const RINGING_MS = 70_000

/** One call, from the first ring until long after its end: the apps still ask for its bill. */
export interface OngoingCall {
  readonly id: number
  readonly caller: Person
  readonly receiver: Person
  readonly isVideo: boolean
  readonly payer: Person
  /** Coins a minute. */
  readonly price: number
  /** What lets each party into the channel, by user. */
  readonly tokens: ReadonlyMap<number, string>
  /** Whose app is in the channel, by user. */
  readonly channel: Map<number, WebSocket>
  /** ms since the epoch; null while it rings. */
  acceptedAt: number | null
  result: CallResult | null
  /** In seconds. */
  duration: number
  totalCoins: number
  /** In fen. */
  earned: number
}

/** Tells both parties each step of their call, and takes its price minute by minute. */
class OngoingCalls {
  readonly #calls = new Map<number, OngoingCall>()
  readonly #timers = new Map<number, ReturnType<typeof setTimeout>>()

  constructor(private readonly world: World) {}

  /** Only the two parties know of a call. */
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

  ring(caller: Person, receiver: Person, isVideo: boolean): OngoingCall {
    const { payer, price } = priceOf(caller, receiver, isVideo)
    if (blocks(this.world).between(caller.id, receiver.id)) throw refuse(1403, '对方忙')
    if (this.#isBusy(caller)) throw refuse(400, '正在通话中，请稍后再试')
    if (this.#isBusy(receiver)) throw refuse(2806, '对方忙')
    if (payer === caller && this.world.ledger.coinsOf(payer.id) < price) throw refuse(2002, '余额不足')
    const call: OngoingCall = {
      ...{ id: 70_001 + this.#calls.size, caller, receiver, isVideo, payer, price },
      tokens: new Map([caller, receiver].map(({ id }) => [id, randomBytes(18).toString('base64url')])),
      channel: new Map(),
      ...{ acceptedAt: null, result: null, duration: 0, totalCoins: 0, earned: 0 },
    }
    this.#calls.set(call.id, call)
    this.#tell([receiver], 'NetCallReceive', call, { callUserId: caller.id })
    this.#after(RINGING_MS, call, () => this.end(call, 'missed', caller))
    return call
  }

  accept(call: OngoingCall): void {
    if (call.result || call.acceptedAt !== null) throw refuse(400, '通话已结束')
    call.acceptedAt = this.world.now()
    const { acceptedAt: startTime, payer } = call
    this.#tell(partiesOf(call), 'NetCallAccept', call, { startTime, billUserId: payer.id })
    this.#chargeMinute(call)
  }

  /** Does nothing when the call has ended already. */
  end(call: OngoingCall, result: CallResult, by: Person | null): void {
    if (call.result) return
    clearTimeout(this.#timers.get(call.id))
    this.#timers.delete(call.id)
    call.result = result
    if (call.acceptedAt !== null) call.duration = Math.round((this.world.now() - call.acceptedAt) / 1000)
    for (const socket of call.channel.values()) socket.close()
    logCall(this.world, call, result)

    const others = partiesOf(call).filter((party) => party !== by)
    if (result === 'finished') {
      const event = by ? 'NetCallHangUp' : 'NetCallDisconnect'
      this.#tell(partiesOf(call), event, call, { ...billOf(call), hangUpId: by?.id ?? 0 })
    } else {
      const events = {
        cancelled: 'NetCallCancel',
        missed: 'NetCallCancel',
        refused: 'NetCallRefuse',
        busy: 'NetCallBusy',
      }
      this.#tell(others, events[result] as ServerEventKind, call, { callUserId: call.caller.id })
    }
  }

  stop(): void {
    for (const timer of this.#timers.values()) clearTimeout(timer)
  }

  #isBusy(user: Person): boolean {
    return [...this.#calls.values()].some((call) => !call.result && partiesOf(call).includes(user))
  }

  /** Each minute is paid when it begins; who can't pay the next one is told, and cut off when it comes. */
  #chargeMinute(call: OngoingCall): void {
    const { payer, price, caller, receiver } = call
    const { ledger } = this.world
    const earner = payer === caller ? receiver : caller
    const livesHere = payer.phone === null
    if (!livesHere && !ledger.pay(payer.id, price, call.isVideo ? '视频通话' : '语音通话', earner.id)) {
      this.end(call, 'finished', null)
      return
    }
    call.totalCoins += price
    call.earned += ledger.earn(earner.id, price, '通话收益', payer.id)
    const left = ledger.coinsOf(payer.id)
    if (price > 0) this.#tell([payer], 'NetCallDeductBeans', call, { totalBeans: left })
    if (!livesHere && left < price) {
      const remind = {
        duration: 60,
        tips: '金币不足，通话将在1分钟后结束',
        enough: 'False',
        freeUser: 'False',
      }
      this.#tell([payer], 'NetCallBalanceRemind', call, remind)
    }
    this.#after(MINUTE, call, () => {
      const isGone = ({ id, phone }: Person) => phone !== null && !this.world.im.isConnected(id)
      if (partiesOf(call).some(isGone)) this.end(call, 'finished', null)
      else this.#chargeMinute(call)
    })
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

export const partiesOf = ({ caller, receiver }: OngoingCall): readonly Person[] => [caller, receiver]

/** What a call has cost, as both apps are told. */
export const billOf = ({ id, payer, duration, totalCoins, earned }: OngoingCall) => ({
  callId: id,
  billUserId: payer.id,
  duration,
  totalBeans: totalCoins,
  presentCash: yuanText(earned),
})

/** Men pay women for their time, else whoever calls; the other's price counts. */
export function priceOf(caller: Person, receiver: Person, isVideo: boolean) {
  const payer = caller.sex === 'Female' && receiver.sex === 'Male' ? receiver : caller
  const earner = payer === caller ? receiver : caller
  return { payer, price: isVideo ? earner.videoPrice : earner.voicePrice }
}
