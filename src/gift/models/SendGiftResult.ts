import { int, maybe, object, type RecordOf, record, text } from '~/core/record'
import { SpecialParams } from '~/im/messageTypes/giftMessage'
import { TplBean } from '~/im/models/TplBean'

/** What the service is told of a gift that is to be sent. */
export const SendChatGiftForm = record('SendChatGiftForm', {
  friendId: int(),
  chatGiftId: int(),
  count: int(),
  fromBag: text.strict('False'),
  prodType: text.strict(),
  /** "Chat", or "RebateGift" for a gift in return. */
  sourceType: text.strict(),
  familyId: maybe(int()),
  quoteType: maybe(text.strict()),
  postId: maybe(int()),
  sealName: maybe(text.strict()),
  replaceSeal: maybe(text.strict()),
})
export type SendChatGiftForm = RecordOf<typeof SendChatGiftForm>

const SendGiftInfo = record('SendGiftInfo', {
  giftName: text.strict(),
  giftPic: text.strict(),
  count: int(),
  giftUnit: text.strict(),
  specialParams: object.filled(SpecialParams),
})

/** The answer for a gift that has been paid for. */
export const SendGiftResult = record('SendGiftResult', {
  /** The coins that the user has left; null when the service doesn't say. */
  beans: maybe(int()),
  consumeBeans: int(),
  giftInfo: object.filled(SendGiftInfo),
  /** A text that the app shows as a toast. */
  alertMsg: text.strict(),
  /** What the receiver earns, in yuan. */
  presentCash: text.strict(),
  /** The line under the gift's message. */
  tipsInfo: object(TplBean),
})
export type SendGiftResult = RecordOf<typeof SendGiftResult>
