import { flag, int, type RecordOf, record, text } from '~/core/record'
import { amountIn } from '../models/ChatBusinessInfo'
import { asText } from './jsonTexts'
import { messageType } from './MessageType'

export const ChatCallRecordBean = record('ChatCallRecordBean', {
  /** "Video" or "Voice". */
  callType: text.strict(),
  /** In seconds. */
  duration: int(),
  /** How the call ended. */
  type: text.strict(),
  createUserID: int(),
  billUserId: int(),
  totalBeans: int(),
  presentCash: text.strict(),
  discountName: text.strict(),
  /** Whether the call's bill was still unknown when the record was written. */
  needRefresh: flag(),
  callId: int(),
  sentTime: int(),
})
export type ChatCallRecordBean = RecordOf<typeof ChatCallRecordBean>

/** The longest duration that is believed, in seconds. */
const A_DAY = 86_400
const callTypes: Readonly<Record<string, string>> = { Video: '[视频通话]', Voice: '[语音通话]' }

export const callRecordMessage = messageType(ChatCallRecordBean, {
  summary: ({ callType }) => callTypes[callType] ?? '[通话]',
  isOfficial: true,
  fromPeer: (call) => ({
    ...call,
    duration: Math.min(Math.max(call.duration, 0), A_DAY),
    presentCash: amountIn(call.presentCash),
  }),
  business: ({ presentCash }) => ({ presentCash: asText(presentCash) }),
})
