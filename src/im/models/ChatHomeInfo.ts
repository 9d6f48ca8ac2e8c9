import { flag, int, jsonBool, list, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { TplBean } from './TplBean'

/** An advert or banner. */
export const AdItem = record('AdItem', {
  adCode: text.strict(),
  adTitle: text.strict(),
  resType: text.strict(),
  resUrl: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  canShare: jsonBool.plain(),
})
export type AdItem = RecordOf<typeof AdItem>

/** The visitors of the user's page. All fields but the counts are about the latest visitor. */
export const VisitInfo = record('VisitInfo', {
  age: int.strict(),
  city: brief(text.strict()),
  distance: text.strict(),
  headPic: text.strict(),
  name: text.strict(),
  suffixText: text.strict(),
  /** The number of new visits. */
  visitCnt: int.strict(),
  lastThreeVisitors: list.strict(text.strict()),
})
export type VisitInfo = RecordOf<typeof VisitInfo>

export const FamilyInfo = record('FamilyInfo', {
  familyId: int.strict(),
  familyName: text.strict(),
  familyDesc: text.strict(),
  coverPic: text.strict(),
  familyLevel: int.strict(),
  memberNum: int.strict(),
  onlineNum: int.strict(),
  numText: text.strict(),
})
export type FamilyInfo = RecordOf<typeof FamilyInfo>

export const ConversationFamilyInfo = record('ConversationFamilyInfo', {
  coverPicList: list.strict(text.strict()),
  descList: list.strict(text.strict()),
  descColor: text.strict(),
  lastedFamily: object.strict(FamilyInfo),
  myFamily: object.strict(FamilyInfo),
  onlineNum: int.strict(),
})
export type ConversationFamilyInfo = RecordOf<typeof ConversationFamilyInfo>

export const TopActSubInfo = record('TopActSubInfo', {
  title: text.strict(),
  tipsInfo: object.strict(TplBean),
})
export type TopActSubInfo = RecordOf<typeof TopActSubInfo>

/** A helper or activity entry above the conversations. */
export const TopActInfo = record('TopActInfo', {
  type: text.strict(),
  title: text.strict(),
  iconUrl: text.strict(),
  tipsInfo: object.strict(TplBean),
  touchType: text.strict(),
  touchValue: text.strict(),
  /** Progress in percent. */
  helperPace: int.strict(),
  receiveMessages: list.strict(TopActSubInfo),
  currentPosition: int.strict(),
})
export type TopActInfo = RecordOf<typeof TopActInfo>

export const RecommendedBean = record('RecommendedBean', {
  headPic: text.strict(),
  name: text.strict(),
  userId: int.strict(),
})
export type RecommendedBean = RecordOf<typeof RecommendedBean>

/** The AI companion whose paid chat has run out. */
export const AIChatRechargeGuideBean = record('AIChatRechargeGuideBean', {
  robotId: int.strict(),
  nickName: brief(text.strict()),
  headPic: text.strict(),
})
export type AIChatRechargeGuideBean = RecordOf<typeof AIChatRechargeGuideBean>

/** The entries above and between the conversations of the message tab. */
export const ChatHomeInfo = record('ChatHomeInfo', {
  fateNoReplyNum: int.strict(),
  onlineStatus: text.strict(),
  showFate: flag(),
  adList: list.strict(AdItem),
  hasSubAccount: flag(),
  hasSubAccountMsg: flag(),
  heartTouchCnt: int.strict(),
  heartTouchHeadPicList: list.strict(text.strict()),
  visitCnt: int.strict(),
  visitInfo: object.strict(VisitInfo),
  vip: flag(),
  redPacketTtl: int.strict(),
  callMark: flag(),
  familyInfo: object.strict(ConversationFamilyInfo),
  intimateOnline: flag(),
  chatUpStatus: flag(),
  needChatGuide: flag(),
  recommendedList: list.strict(RecommendedBean),
  actReceiveMessages: list.strict(TopActInfo),
  remindAiPayExpired: object.strict(AIChatRechargeGuideBean),
})
export type ChatHomeInfo = RecordOf<typeof ChatHomeInfo>
