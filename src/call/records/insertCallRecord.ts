import type { NetCallBean } from '~/call/models/NetCallBean'
import { userOfCall } from '~/call/models/userOfCall'
import type { CallUserType } from '~/call/state/CallProviderState'
import { ChatCallRecordBean } from '~/im/messageTypes/callRecordMessage'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { ChatUser } from '~/im/models/ChatUser'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { myUserId } from '~/im/userIds'
import { log } from '~/platform/log'

/**
 * Writes the record of a call into the chat with the other party. `sentTime` is for a call that was over long before.
 * Never fails.
 */
export async function insertCallRecord(
  call: NetCallBean,
  userType: CallUserType,
  bill: Partial<ChatCallRecordBean>,
  sentTime?: number,
): Promise<void> {
  const peer = userOfCall(call, userType)
  const createUserID = call.callerInfo?.userId ?? (userType === 'called' ? peer.userId : (myUserId() ?? 0))
  const { callId, callType, discountName, freeTimeLength } = call
  const discount = discountName || (freeTimeLength > 0 ? `前${freeTimeLength}秒免费` : '')
  await insertRecord(peer, { callId, callType, createUserID, discountName: discount, ...bill }, sentTime)
}

/**
 * Writes a record without the service's description of the call: for a call with an AI companion, or when somebody was
 * busy.
 */
export async function insertRecord(
  peer: ChatUser,
  record: Partial<ChatCallRecordBean>,
  sentTime?: number,
): Promise<ChatMessage | null> {
  if (peer.userId < 1) return null
  const me = myUserId()
  try {
    return await new ImMessageSender(String(peer.userId), peer).insertSimulatedMessage(
      'PhoneRecord',
      ChatCallRecordBean.make({ ...record, presentCash: incomeOf(record) }),
      { outgoing: record.createUserID === me, sentTime },
    )
  } catch (error) {
    log.error('[CALL_RECORD] 通话记录插入异常: ', error)
    return null
  }
}

/** The other party's income, which only they read, not the one who pays. */
const incomeOf = ({ billUserId, presentCash = '' }: Partial<ChatCallRecordBean>) =>
  billUserId === myUserId() ? '' : presentCash
