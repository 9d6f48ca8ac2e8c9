import { callApi } from '~/call/callApi'
import type { NetCallHangUpBean } from '~/call/callEvents'
import type { CallEnd } from './callEnds'

/** The end of a call as its record tells it. */
export interface CallBill {
  readonly type: string
  /** In seconds. */
  readonly duration: number
  readonly billUserId: number
  readonly totalBeans: number
  readonly presentCash: string
  /** Whether the bill is still unknown and has to be asked for later. */
  readonly needRefresh: boolean
}

export const FINISHED = 'CONMMUNICATION_FINISH'
export const NOTHING = { duration: 0, billUserId: 0, totalBeans: 0, presentCash: '', needRefresh: false }

/** The type of a record. A call that has lasted or cost something counts as finished, however it was to end. */
export const typeOf = (type: string, { duration, totalBeans }: { duration: number; totalBeans: number }) =>
  duration + totalBeans > 0 ? FINISHED : type

/** Tells the service that a call has ended, unless it knows, and gives the end for the call's record. */
export async function settleEnd(
  callId: number,
  { record, request }: CallEnd,
  { seconds, told }: { seconds: number; told: NetCallHangUpBean | undefined },
): Promise<CallBill> {
  const type = record ?? ''
  const isKnown = callId > 0
  const hangUp = () => hangUpCall(callId, seconds)
  if (type === FINISHED) {
    const bill = told ?? (request && isKnown ? await hangUp() : null)
    return bill ? billed(type, bill) : { ...NOTHING, type, duration: seconds, needRefresh: isKnown }
  }
  if (!request || !isKnown || (await isTold(callId, request))) return { ...NOTHING, type }
  // The other side may have accepted at the same moment. Without this request the call would go on, and cost.
  const bill = await hangUp()
  return bill ? billed(type, bill) : { ...NOTHING, type, needRefresh: true }
}

/**
 * Tells the service that a call has ended while the app is being closed, without waiting for an answer. A call that may
 * have been accepted at the same moment is hung up too.
 */
export function tellLastWord(callId: number, { request }: CallEnd, seconds: number): void {
  if (request && request !== 'hangUp') void isTold(callId, request)
  void hangUpCall(callId, seconds)
}

const hangUpCall = (callId: number, seconds: number): Promise<NetCallHangUpBean | null> =>
  callApi.hangUp({ callId, duration: seconds }).catch(() => null)

function billed(type: string, bill: NetCallHangUpBean): CallBill {
  const { duration, billUserId, totalBeans, presentCash } = bill
  return { type: typeOf(type, bill), duration, billUserId, totalBeans, presentCash, needRefresh: false }
}

function isTold(callId: number, request: NonNullable<CallEnd['request']>): Promise<boolean> {
  const asked =
    request === 'refuse'
      ? callApi.refuse({ callId })
      : callApi.cancel({ callId, cancelType: request === 'timeout' ? 'TIMEOUT' : 'NORMAL' })
  return asked.then(
    () => true,
    () => false,
  )
}
