import { repairLoneSurrogates } from '~/core/json'
import { flag, int, list, maybe, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { ChatQuoteInfo } from './ChatBusinessInfo'
import { ChatUser, MsgStyle } from './ChatUser'
import { TplBean } from './TplBean'

/** The receiver of a message, with the amounts, flags and tips that it brings for the conversation. */
export const TargetUserObj = record('TargetUserObj', {
  headPic: text.strict(),
  headFrame: text.strict(),
  nickname: brief(text.strict()),
  nickColor: text.strict(),
  intimateLevel: int(),
  meetStatus: text.strict(),
  sex: text.strict(),
  userId: int(),
  imUserId: text.strict(),
  presentCash: text.strict(),
  freeChatUp: flag(),
  receivedCash: text.strict(),
  stranger: text.strict(),
  userType: text.strict(),
  strangerToOther: text.strict(),
  showMsgFee: text.strict(),
  useChatTicket: text.strict(),
  expiredText: text.strict(),
  tipsInfo: object.strict(TplBean),
})
export type TargetUserObj = RecordOf<typeof TargetUserObj>

export const ExtraAttribute = record('ExtraAttribute', {
  chatBubble: object.strict(MsgStyle),
  simulate: flag(),
  quoteInfo: object.strict(ChatQuoteInfo),
  /** The length of the voice in which an AI companion speaks its reply, in seconds. */
  ttaDuration: maybe(int.strict()),
  systemChat: flag(),
})
export type ExtraAttribute = RecordOf<typeof ExtraAttribute>

/** The extra text of every sent message: the sender, the receiver and attributes. */
export const RoomUserChatExtra = record('RoomUserChatExtra', {
  userId: int(),
  imUserId: text.strict(),
  userAbcd: text.strict(),
  nickname: brief(text.strict()),
  royalLevel: int(),
  userLevel: int(),
  /** The level of a host; -1 when it is missing, 0 when it is no number. */
  anchorLevel: { ...int(), missing: -1 },
  badgesPic: list.strict(text.strict()),
  nickColor: text.strict(),
  lightColor: text.strict(),
  headPic: text.strict(),
  headFrame: text.strict(),
  sex: text.strict(),
  targetUserObj: object.strict(TargetUserObj),
  royalPic: text.strict(),
  royalSmallPic: text.strict(),
  userType: text.strict(),
  heartTouch: flag(),
  extraAttribute: object.strict(ExtraAttribute),
  aliasName: text.strict(),
  age: int(),
  city: brief(text.strict()),
  familyRole: text.strict(),
  familyRolePic: text.strict(),
  hasJoin: text.strict(),
  charmLevel: int(),
  msgId: text.strict(),
  joinFamilyId: int(),
  joinFamilyName: text.strict(),
  joinFamilyRank: int(),
  sealPic: text.strict(),
})
export type RoomUserChatExtra = RecordOf<typeof RoomUserChatExtra>

export function chatUserFromRoomExtra(extra: RoomUserChatExtra): ChatUser {
  return ChatUser.make({
    userId: extra.userId,
    nickname: repairLoneSurrogates(extra.nickname),
    headPic: extra.headPic,
    headFrame: extra.headFrame,
    nickColor: extra.nickColor,
    sex: extra.sex,
    intimateLevel: extra.targetUserObj?.intimateLevel ?? 0,
  })
}

export function chatUserFromTarget(target: TargetUserObj): ChatUser {
  return ChatUser.make({
    userId: target.userId,
    imUserId: target.imUserId,
    nickname: repairLoneSurrogates(target.nickname),
    headPic: target.headPic,
    headFrame: target.headFrame,
    nickColor: target.nickColor,
    sex: target.sex,
    intimateLevel: target.intimateLevel,
  })
}
