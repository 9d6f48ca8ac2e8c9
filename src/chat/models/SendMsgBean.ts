import { int, maybe, object, type RecordOf, record, text } from '~/core/record'
import { TplBean } from '~/im/models/TplBean'

/** The service's consent to a message, with what it costs and earns. */
export const SendMsgBean = record('SendMsgBean', {
  beans: int(),
  consumeBeans: int(),
  voiceTicketCnt: int.strict(),
  /** "Only" means that the peer never gets the message. */
  resultCode: text.strict(),
  /** The text to send in place of the user's; null when it stays. */
  newContent: maybe(text.strict()),
  useChatTicket: text.strict(),
  expiredText: text.strict(),
  receivedCash: text.strict(),
  presentCash: text.strict(),
  tipsInfo: object.strict(TplBean),
  msgId: text.strict(),
  audioText: text.strict(),
})
export type SendMsgBean = RecordOf<typeof SendMsgBean>
