import type { NetCallHangUpBean } from '~/call/callEvents'
import { writeBill } from '~/call/records/completeCallRecords'
import { insertRecord } from '~/call/records/insertCallRecord'
import { sleepOrNetwork } from '~/core/sleepOrNetwork'
import type { ChatUser } from '~/im/models/ChatUser'
import { log } from '~/platform/log'
import { aiCallApi } from './aiCallApi'

interface EndedCall {
  readonly callId: number
  /** Null leaves no record: the user has never been in the call. */
  readonly peer: ChatUser | null
  /** As they were counted here. */
  readonly seconds?: number
  readonly createUserId?: number
}

/** In seconds: how long to wait each time until the service is told again. */
const AGAIN = [1, 3, 10, 30, 60, 120, 300]

/**
 * Tells the service that a call is over, and writes it into the chat. Where the service has not heard it, it is told
 * again in the background, and the record gets its bill then.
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

const hangUp = (callId: number): Promise<NetCallHangUpBean | null> =>
  aiCallApi.hangUp({ callId }).catch((error) => {
    log.error('挂断AI通话失败: ', error)
    return null
  })

/** The service bills until it has heard it. Null when it never does, or when the login ends. */
async function hangUpUntilHeard(callId: number, login: AbortSignal): Promise<NetCallHangUpBean | null> {
  for (const seconds of AGAIN) {
    await sleepOrNetwork(seconds * 1000, login).catch(() => {})
    if (login.aborted) return null
    const bill = await hangUp(callId)
    if (bill) return bill
  }
  return null
}
