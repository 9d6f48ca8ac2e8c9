import { acquaintancesOf, demoPeople } from '../../people/relations'
import { perWorld, type World } from '../../world'
import type { OngoingCall } from './OngoingCalls'

/** A call that is over, as one of the two parties remembers it. */
export interface CallLog {
  readonly friendId: number
  readonly video: boolean
  /** ms since the epoch */
  readonly time: number
  /** How long the two have talked, in seconds; 0 when nobody answered. */
  readonly duration: number
  /** What became of the call, in words. */
  readonly result: string
  readonly outgoing: boolean
}

const MISSED = '未接来电'

export type CallResult = 'finished' | 'cancelled' | 'missed' | 'refused' | 'busy'

/** What became of a call, in words for the caller and for the called. */
const results: Readonly<Record<CallResult, readonly [outgoing: string, incoming: string]>> = {
  finished: ['通话时长', '通话时长'],
  cancelled: ['已取消', MISSED],
  missed: ['对方未应答', MISSED],
  refused: ['对方已拒绝', '已拒绝'],
  busy: ['对方忙', '忙线未接'],
}

const HOUR = 3_600_000
const before = [
  { hours: 2, video: true, duration: 0, result: MISSED, outgoing: false },
  { hours: 21, video: false, duration: 754, result: '通话时长', outgoing: true },
  { hours: 50, video: true, duration: 1312, result: '通话时长', outgoing: false },
  { hours: 170, video: false, duration: 0, result: '对方未应答', outgoing: true },
]

class CallLogs {
  readonly #logs = new Map<number, CallLog[]>()
  /** Users who have missed a call and haven't opened the list since. */
  readonly missed = new Set<number>()

  /** The user's calls, the newest first. */
  of(userId: number): readonly CallLog[] {
    return this.#logs.get(userId) ?? []
  }

  add(userId: number, log: CallLog): void {
    this.#logs.set(userId, [log, ...this.of(userId)])
    if (log.result === MISSED) this.missed.add(userId)
  }

  forget(userId: number, friendId: number): void {
    this.#logs.set(
      userId,
      this.of(userId).filter((log) => log.friendId !== friendId),
    )
  }
}

/** Adds a call that is over to the lists of both parties. */
export function logCall(
  world: World,
  { caller, receiver, isVideo, duration }: Pick<OngoingCall, 'caller' | 'receiver' | 'isVideo' | 'duration'>,
  result: CallResult,
) {
  // The app writes a talk's length behind the result, and has none for a talk without a second.
  const isShort = result === 'finished' && duration < 1
  const [outgoing, incoming] = isShort ? ['已接通', '已接通'] : results[result]
  const log = { video: isVideo, time: world.now(), duration }
  callLogs(world).add(caller.id, { ...log, friendId: receiver.id, result: outgoing, outgoing: true })
  callLogs(world).add(receiver.id, { ...log, friendId: caller.id, result: incoming, outgoing: false })
  if (incoming === MISSED) world.im.push(receiver.id, 'CallMarkChange', {})
}

export const callLogs = perWorld((world: World) => {
  const logs = new CallLogs()
  for (const person of demoPeople(world)) {
    const friends = acquaintancesOf(world, person, before.length)
    for (const [i, { hours, ...log }] of [...before.entries()].reverse()) {
      logs.add(person.id, { ...log, friendId: friends[i]?.id ?? 0, time: world.now() - hours * HOUR })
    }
  }
  return logs
})
