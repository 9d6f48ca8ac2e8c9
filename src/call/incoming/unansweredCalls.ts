import { type JsonMap, parseInt } from '~/core/json'
import { KeptList } from '~/core/KeptList'
import { serviceNow } from '~/core/serviceClock'
import { perUser } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { isWrittenByUser } from '~/im/models/ChatMessage'
import { isServiceNumber } from '~/im/serviceAccounts'
import { myUserId } from '~/im/userIds'

/** The rate limit: how many calls of one person ring within a minute while the user accepts none. */
const MOST_CALLS = 3
const MINUTE_MS = 60_000

/** An incoming call that the user has not accepted. */
interface UnansweredCall {
  readonly id: string
  readonly userId: number | null
  /** When the call has come, rung or ended, whichever was last, by the service's clock, which no sleep stops. */
  readonly at: number
  /** 0 until the service has described the call. */
  readonly callerId: number
  /** A muted call never rang, since the user was busy or its caller had rung too often. */
  readonly state: 'ringing' | 'over' | 'muted'
}

const kept = new KeptList('unanswered_calls', '来电保存失败')

const read = ({ id, userId, at, callerId, state }: JsonMap): UnansweredCall => ({
  id: String(id),
  userId: parseInt(userId),
  at: parseInt(at),
  callerId: parseInt(callerId),
  state: state === 'ringing' || state === 'muted' ? state : 'over',
})
const all = () => kept.entries.map(read)
const mine = () => all().filter(({ userId }) => userId === myUserId())
const find = (callId: number) => mine().find(({ id }) => id === String(callId))
const isRecent = ({ at }: UnansweredCall) => Math.abs(serviceNow() - at) < MINUTE_MS

/** The ids of calls that this page has taken, since the service may tell of a call twice. */
export const heardOf = perUser(() => new Set<number>())

/**
 * The calls of the last minute that the user has not accepted, and those that may still ring. They outlast the page: the
 * next start goes on ringing, and who has rung too often gains nothing by a new start. Each window hears of all calls,
 * and keeps the same.
 */
export const unansweredCalls = {
  /** Notes a call as soon as the service tells of it. */
  hear(callId: number): void {
    for (const call of all()) if (call.state !== 'ringing' && !isRecent(call)) void kept.remove(call.id)
    if (callId && !heardOf().has(callId) && !find(callId)) note(callId, { state: 'ringing' })
  },

  /** Gives the calls that may still ring. Another window may have answered them since this one has begun. */
  async ringing(): Promise<number[]> {
    const known = mine().filter(({ state }) => state === 'ringing')
    const entries = await Promise.all(known.map(({ id }) => kept.readAnew(id)))
    return entries.flatMap((entry) => (entry?.state === 'ringing' ? parseInt(entry.id) : []))
  },

  /**
   * Whether a call that a closed page has left can still ring. After a minute its caller has given up, though the news of
   * that may be lost.
   */
  canRingOn(callId: number): boolean {
    const call = find(callId)
    return call !== undefined && isRecent(call)
  },

  /** When a call has come or rung; undefined for an unknown one. */
  timeOf: (callId: number): number | undefined => find(callId)?.at,

  /**
   * Whether somebody has called too often to ring once more. All people to whom the user has never written count as one,
   * or one person with several accounts could ring without end.
   */
  async areTooMany(callId: number, callerId: number): Promise<boolean> {
    const others = mine().filter((call) => call.id !== String(callId) && call.state !== 'muted')
    const callers = others.flatMap((call) =>
      isRecent(call) && !isServiceNumber(call.callerId) ? call.callerId : [],
    )
    if (callers.length < MOST_CALLS || isServiceNumber(callerId)) return false
    if (callers.filter((id) => id === callerId).length >= MOST_CALLS) return true
    if (await hasWrittenTo(callerId)) return false
    const known = await Promise.all(callers.map(hasWrittenTo))
    return known.filter((isKnown) => !isKnown).length >= MOST_CALLS
  },

  /** Notes who calls, and that the call rings. */
  ring: (callId: number, callerId: number): void => note(callId, { callerId, state: 'ringing' }),

  /** Notes that a call is over, unless the user had accepted it. */
  end(callId: number, callerId = find(callId)?.callerId): void {
    if (callerId !== undefined) note(callId, { callerId, state: 'over' })
  },

  /** Notes a call that doesn't ring; false when the caller had another such call within the minute. */
  mute(callId: number, callerId: number): boolean {
    const isFirst = !mine().some(
      (call) => call.state === 'muted' && call.callerId === callerId && isRecent(call),
    )
    if (isFirst) note(callId, { callerId, state: 'muted' })
    else unansweredCalls.forget(callId)
    return isFirst
  },

  /** Forgets a call that was accepted, or has never rung. */
  forget: (callId: number): void => void kept.remove(String(callId)),
}

function note(callId: number, fields: Partial<UnansweredCall>): void {
  const known = find(callId) ?? { id: String(callId), userId: myUserId(), callerId: 0 }
  void kept.add({ ...known, ...fields, at: serviceNow() })
}

/** Whether the user has written to somebody, as far as the newest page of their chat tells. */
async function hasWrittenTo(userId: number): Promise<boolean> {
  const newest = (await imManager.getHistoryMessages(String(userId))) ?? []
  return newest.map(parseImMessage).some(isWrittenByUser)
}
