import type { NetCallHangUpBean } from '~/call/callEvents'
import { writeBill } from '~/call/records/completeCallRecords'
import { insertRecord } from '~/call/records/insertCallRecord'
import { sleepOrNetwork } from '~/core/sleepOrNetwork'
import type { ChatUser } from '~/im/models/ChatUser'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'
import { aiCallApi } from './aiCallApi'
import { billedCall } from './billedCall'

interface EndedCall {
  readonly callId: number
  /**
   * The companion, in whose chat the call is recorded; null for a call in which the user has never been, which leaves
   * no record.
   */
  readonly peer: ChatUser | null
  /** The length of the call as the app has counted it. */
  readonly seconds?: number
  readonly createUserId?: number
}

/** How long to wait before each further try to tell the service, in seconds. */
const AGAIN = [1, 3, 10, 30, 60, 120, 300]

/**
 * Tells the service that a call is over, and records the call in the chat. When the service can't be reached, the app
 * goes on trying in the background, and completes the record with the bill afterwards.
 */
export async function recordCallEnd(
  { callId, peer, seconds = 0, createUserId = 0 }: EndedCall,
  login: AbortSignal,
): Promise<void> {
  const bill = await hangUp(callId)
  const message =
    peer &&
    (await insertRecord(peer, {
      callId,
      callType: 'Voice',
      type: 'CONMMUNICATION_FINISH',
      createUserID: createUserId,
      duration: bill?.duration ?? seconds,
      billUserId: bill?.billUserId,
      totalBeans: bill?.totalBeans,
      presentCash: bill?.presentCash,
      needRefresh: !bill,
    }))
  if (!bill) void hangUpUntilHeard(callId, login).then((late) => late && message && writeBill(message, late))
}

/** Tells the service that a call is over, and gives the bill; null after a failure. */
export async function hangUp(callId: number): Promise<NetCallHangUpBean | null> {
  try {
    const bill = await aiCallApi.hangUp({ callId })
    void billedCall.forget(callId)
    return bill
  } catch (error) {
    log.error('挂断AI通话失败: ', error)
    // The service knows of no such call.
    if (error instanceof ApiError) void billedCall.forget(callId)
    return null
  }
}

/**
 * Tells the service again and again that the call is over, since the service goes on billing. Gives the bill; null when
 * all tries have failed or the login has ended.
 */
async function hangUpUntilHeard(callId: number, login: AbortSignal): Promise<NetCallHangUpBean | null> {
  for (const seconds of AGAIN) {
    await sleepOrNetwork(seconds * 1000, login).catch(() => {})
    if (login.aborted) return null
    const bill = await hangUp(callId)
    if (bill) return bill
  }
  return null
}
