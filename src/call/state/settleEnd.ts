import { callApi } from '~/call/callApi'
import type { NetCallHangUpBean } from '~/call/callEvents'
import type { CallEnd } from './callEnds'

/** What the record of a call says of its end. */
export interface CallBill {
  readonly type: string
  /** In seconds. */
  readonly duration: number
  readonly billUserId: number
  readonly totalBeans: number
  readonly presentCash: string
  /** The service has not told the bill: it is asked for later. */
  readonly needRefresh: boolean
}

const NOTHING_PAID = { duration: 0, billUserId: 0, totalBeans: 0, presentCash: '', needRefresh: false }

/** Tells the service of a call's end where it does not know, and gives what the call's record says. */
export async function settleEnd(
  callId: number,
  { record, request }: CallEnd,
  { seconds, told }: { seconds: number; told: NetCallHangUpBean | undefined },
): Promise<CallBill> {
  const type = record ?? ''
  const finished = 'CONMMUNICATION_FINISH'
  const billed = ({ duration, billUserId, totalBeans, presentCash }: NetCallHangUpBean): CallBill => ({
    ...{ type: finished, duration, billUserId, totalBeans, presentCash, needRefresh: false },
  })
  const hangUp = () => callApi.hangUp({ callId, duration: seconds }).catch(() => null)

  if (told) return billed(told)
  if (type === finished) {
    const bill = request && callId > 0 ? await hangUp() : null
    return bill ? billed(bill) : { ...NOTHING_PAID, type, duration: seconds, needRefresh: callId > 0 }
  }
  if (request && callId > 0 && !(await isTold(callId, request))) {
    // The other side has accepted in the same moment: the call would go on, and cost.
    const bill = await hangUp()
    if (bill && bill.totalBeans + bill.duration > 0) return billed(bill)
  }
  return { ...NOTHING_PAID, type }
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
