import { callApi } from '~/call/callApi'
import type { NetCallResultBean } from '~/call/models/NetCallBean'
import { FINISHED, NOTHING, typeOf } from '~/call/state/settleEnd'
import { changeMessage } from '~/im/changeMessage'
import { imManager } from '~/im/connection/IMManager'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { ChatCallRecordBean } from '~/im/messageTypes/callRecordMessage'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { recordsWithoutBill } from '~/im/recordsWithoutBill'
import { myUserId } from '~/im/userIds'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'

/**
 * Asks the service for bills that are missing in call records, and adds them. Records for which it can't be asked now
 * wait for the next connection, as do those of other users of this device.
 */
export async function completeCallRecords(signal: AbortSignal): Promise<void> {
  for (const uid of recordsWithoutBill.all()) {
    const stored = await imManager.getLocalMessage(uid)
    signal.throwIfAborted()
    if (!stored) continue
    const message = parseImMessage(stored)
    const record = contentOf(message, 'PhoneRecord')
    // A complete record is forgotten here, once the store has it.
    if (!record?.needRefresh) await recordsWithoutBill.remove(uid)
    else if (!(await complete(message, record, signal))) return
  }
}

/** Adds the bill to a record; false when the service can't be asked now. */
async function complete(
  message: ChatMessage,
  { callId, type }: ChatCallRecordBean,
  signal: AbortSignal,
): Promise<boolean> {
  try {
    const bill = await callApi.result({ callId }, { signal })
    signal.throwIfAborted()
    writeBill(message, bill)
  } catch (error) {
    signal.throwIfAborted()
    if (!(error instanceof ApiError)) return false
    // As far as is known, nobody has accepted the call: it has no bill, and stays in the chat.
    if (type !== FINISHED) {
      writeBill(message, NOTHING)
      return true
    }
    const { uid } = message.sdkMessage
    log.error(`[CALL_RECORD] getCallResult 失败，删除异常消息 msgId=${uid} callId=${callId}: `, error)
    if (await imManager.deleteLocalMessages([uid])) await recordsWithoutBill.remove(uid)
  }
  return true
}

type Bill = Pick<NetCallResultBean, 'duration' | 'billUserId' | 'totalBeans' | 'presentCash'> &
  Partial<NetCallResultBean>

/** Adds the bill to the record of a call that was written without it. */
export function writeBill(message: ChatMessage, bill: Bill): void {
  const { content } = message.sdkMessage
  const record = contentOf(message, 'PhoneRecord')
  if (!record || content.kind !== 'custom') return
  const { duration, billUserId, totalBeans, discountName = record.discountName } = bill
  const complete: ChatCallRecordBean = {
    ...{ ...record, type: typeOf(record.type, bill), duration, billUserId, totalBeans, discountName },
    ...{ presentCash: billUserId === myUserId() ? '' : bill.presentCash, needRefresh: false },
  }
  const fields = { ...content.fields, context: ChatCallRecordBean.write(complete) }
  changeMessage(message, { content: { ...content, fields } })
}
