import { int, maybe, object, type RecordOf, record, text } from '~/core/record'
import { SpecialParams } from '~/im/messageTypes/giftMessage'
import { TplBean } from '~/im/models/TplBean'

/** What the service asks to know of a gift that is sent. */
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

/** A gift that has been paid for. */
export const SendGiftResult = record('SendGiftResult', {
  /** The coins that the user has left. */
  beans: int(),
  consumeBeans: int(),
  giftInfo: object.filled(SendGiftInfo),
  /** A toast shows it. */
  alertMsg: text.strict(),
  /** Yuan that the receiver earns. */
  presentCash: text.strict(),
  /** Stands under the message. */
  tipsInfo: object(TplBean),
})
export type SendGiftResult = RecordOf<typeof SendGiftResult>
