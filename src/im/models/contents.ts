import { parseJsonMap } from '~/core/json'
import {
  bool,
  flag,
  int,
  list,
  maybe,
  object,
  type RecordOf,
  type RecordType,
  record,
  text,
} from '~/core/record'

// What the chat's custom messages carry, one record a type.

export const ChatImageBean = record('ChatImageBean', {
  localUrl: text.strict(),
  remoteUrl: text.strict(),
  thumbnailUrl: text.strict(),
  width: int.strict(),
  height: int.strict(),
})
export type ChatImageBean = RecordOf<typeof ChatImageBean>

export const ChatVoiceBean = record('ChatVoiceBean', {
  localUrl: text.strict(),
  remoteUrl: text.strict(),
  /** Seconds. */
  duration: int.strict(),
  content: text.strict(),
  query: bool.strict(),
})
export type ChatVoiceBean = RecordOf<typeof ChatVoiceBean>

/** How a gift's effect is played. */
export const SpecialParams = record('SpecialParams', {
  bgm: text(),
  svgaUrl: text(),
  webpUrl: text(),
  pics: text(),
  screenType: text(),
  count: int(),
})
export type SpecialParams = RecordOf<typeof SpecialParams>

export const ChatGiftBean = record('ChatGiftBean', {
  giftId: int(),
  giftName: text.strict(),
  giftPic: text.strict(),
  count: int.strict(1),
  price: int(),
  prodType: text.strict(),
  specialParams: object.strict(SpecialParams),
})
export type ChatGiftBean = RecordOf<typeof ChatGiftBean>

export const ExpressionAnimationBean = record('ExpressionAnimationBean', {
  expressionId: text.strict(),
  name: text.strict(),
  result: text.strict(),
  url: text.strict(),
  played: bool.strict(),
})
export type ExpressionAnimationBean = RecordOf<typeof ExpressionAnimationBean>

export const SingleInternetMeme = record('SingleInternetMeme', {
  memeId: text.strict(),
  url: text.strict(),
  width: int.strict(),
  height: int.strict(),
})
export type SingleInternetMeme = RecordOf<typeof SingleInternetMeme>

export const ChatInviteBean = record('ChatInviteBean', {
  content: text.strict(),
  /** A flag as a text: read it with `parseBool`. */
  readOnly: text.strict(),
  touchType: text.strict(),
  touchText: text.strict(),
  touchValue: text.strict(),
  inviteType: text.strict(),
  pic: text.strict(),
  title: text.strict(),
  giftId: int.strict(),
})
export type ChatInviteBean = RecordOf<typeof ChatInviteBean>

export const RedPackageRainInviteBean = record('RedPackageRainInviteBean', {
  activityId: text.strict(),
  content: text.strict(),
  inviteUrl: text.strict(),
})
export type RedPackageRainInviteBean = RecordOf<typeof RedPackageRainInviteBean>

export const ChatCallRecordBean = record('ChatCallRecordBean', {
  /** "Video" or "Voice". */
  callType: text.strict(),
  duration: int(),
  type: text.strict(),
  createUserID: int(),
  billUserId: int(),
  totalBeans: int(),
  presentCash: text.strict(),
  discountName: text.strict(),
  needRefresh: flag(),
  callId: int(),
  sentTime: int(),
})
export type ChatCallRecordBean = RecordOf<typeof ChatCallRecordBean>

/** The reminder of a red packet; the event of the same name carries another record. */
export const FateMatchBean = record('FateMatchBean', { content: text.strict(), title: text.strict() })
export type FateMatchBean = RecordOf<typeof FateMatchBean>

export const MsgDynamicBean = record('MsgDynamicBean', {
  dynamicId: text.strict(),
  coverUrl: text.strict(),
  content: text.strict(),
})
export type MsgDynamicBean = RecordOf<typeof MsgDynamicBean>

export const AIChatTipsBean = record('AIChatTipsBean', {
  title: text.strict(),
  tips1: text.strict(),
  tips2: text.strict(),
  tips3: text.strict(),
})
export type AIChatTipsBean = RecordOf<typeof AIChatTipsBean>

/** A like or a comment on a post. */
export const SingleActionInMessage = record('SingleActionInMessage', {
  senderId: text.strict(),
  createTime: int.strict(),
  sex: text.strict(),
  nickname: text.strict(),
  postId: int.strict(),
  pic: text.strict(),
  headPic: text.strict(),
  authMark: text.strict(),
  content: text.strict(),
  targetUserId: int.strict(),
  userId: int.strict(),
  userAnonymous: text.strict(),
  originalPoster: text.strict(),
  comment: text.strict(),
  age: int.strict(),
  videoCover: text.strict(),
})
export type SingleActionInMessage = RecordOf<typeof SingleActionInMessage>

export const FriendNoticeBean = record('FriendNoticeBean', {
  friendHeadPic: text.strict(),
  friendId: text.strict(),
  friendNickname: text.strict(),
  userId: text.strict(),
  relationChangeType: text.strict(),
  intimateLevel: int.strict(),
})
export type FriendNoticeBean = RecordOf<typeof FriendNoticeBean>

export const ChatSystemBean = record('ChatSystemBean', {
  title: text.strict(),
  subTitle: text.strict(),
  body: text.strict(),
  icon: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type ChatSystemBean = RecordOf<typeof ChatSystemBean>

export const IntimateTouchBean = record('IntimateTouchBean', {
  content: text.strict(),
  intimateLevel: int.strict(),
  changeValue: int.strict(),
})
export type IntimateTouchBean = RecordOf<typeof IntimateTouchBean>

export const GroupWelcomeBean = record('GroupWelcomeBean', {
  friendId: int.strict(),
  content: text.strict(),
  nickname: text.strict(),
  msgType: text.strict(),
})
export type GroupWelcomeBean = RecordOf<typeof GroupWelcomeBean>

export const GroupJoinMessageBean = record('GroupJoinMessageBean', { content: text.strict() })
export type GroupJoinMessageBean = RecordOf<typeof GroupJoinMessageBean>

/** What the messaging service keeps of a gift that was sent in the chat. */
export const SendGiftResult = record('SendGiftResult', {
  giftInfo: object.strict(
    record('GiftInfo', {
      giftName: text.strict(),
      giftPic: text.strict(),
      count: int.strict(1),
      specialParams: object.strict(SpecialParams),
    }),
  ),
  form: object.strict(record('SendGiftForm', { chatGiftId: int(), prodType: text.strict() })),
  consumeBeans: int(),
  specialParams: object.strict(SpecialParams),
})
export type SendGiftResult = RecordOf<typeof SendGiftResult>

/** A gift of the catalogue. */
export const LiveGiftDto = record('LiveGiftDto', {
  chatGiftId: int(),
  giftName: text.strict(),
  pic: text.strict(),
  giftCount: int.strict(1),
  beans: int(),
  prodType: text.strict(),
  specialParams: object.strict(SpecialParams),
  countItemList: list(maybe(int())),
})
export type LiveGiftDto = RecordOf<typeof LiveGiftDto>

/** Reads a record from a JSON text: all defaults when it holds no JSON object. */
export function fromJsonText<T>(type: RecordType<T>, json: string | null): T {
  return type.read(parseJsonMap(json) ?? {})
}
