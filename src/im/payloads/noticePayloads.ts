import { flag, int, list, map, maybe, object, type RecordOf, record, text } from '~/core/record'
import { ChatUser } from '../models/ChatUser'
import { TplBean } from '../models/TplBean'

// Payloads of the server's events about notices, popups, chat prompts and changes of intimacy. Each names the event kinds that carry it.

/** IntimateChange */
export const IntimateBean = record('IntimateBean', {
  intimateLevel: int.strict(),
  nextIntimateLevel: int.strict(),
  intimateNum: int.strict(),
  nextIntimateNum: int.strict(),
  imUserId: text.strict(),
  relationId: text.strict(),
  ruleUrl: text.strict(),
  msgFree: flag(),
  userIds: list.strict(int.strict()),
  tips: list.strict(map.strict()),
})
export type IntimateBean = RecordOf<typeof IntimateBean>

/** CommonNotice */
export const TopPushCommonBean = record('TopPushCommonBean', {
  pic: text.strict(),
  icon: text.strict(),
  title: text.strict(),
  content: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  touchText: text.strict(),
  msgTime: int.strict(),
})
export type TopPushCommonBean = RecordOf<typeof TopPushCommonBean>

/** CommonPopupMsg */
export const CommonDialogMsgBean = record('CommonDialogMsgBean', {
  cancelBtnText: text.strict(),
  confirmBtnText: text.strict(),
  content: text.strict(),
  title: text.strict(),
  pic: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  mode: text.strict(),
  clickCancel: flag(),
  cancelable: flag(),
})
export type CommonDialogMsgBean = RecordOf<typeof CommonDialogMsgBean>

/** CommonImgPop */
export const CommonImgPopMsgBean = record('CommonImgPopMsgBean', {
  pic: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type CommonImgPopMsgBean = RecordOf<typeof CommonImgPopMsgBean>

/** CommonToastMsg */
export const CommonToast = record('CommonToast', {
  content: text.strict(),
})
export type CommonToast = RecordOf<typeof CommonToast>

/** CommonMaskMsg */
export const VideoMaskBean = record('VideoMaskBean', {
  maskUserId: int.strict(),
  content: text.strict(),
  show: text.strict(),
  title: text.strict(),
})
export type VideoMaskBean = RecordOf<typeof VideoMaskBean>

/** UserAuthChange */
export const UserAuthEventBean = record('UserAuthEventBean', {
  videoMatch: flag(),
})
export type UserAuthEventBean = RecordOf<typeof UserAuthEventBean>

/** CpTaskChange */
export const CpTaskChangeBean = record('CpTaskChangeBean', {
  nowCount: int.strict(),
  totalCount: int.strict(),
  taskCode: text.strict(),
  userIds: list.strict(int.strict()),
})
export type CpTaskChangeBean = RecordOf<typeof CpTaskChangeBean>

/** UnRead */
export const UnReadBean = record('UnReadBean', {
  totalMessageNum: int.strict(),
  atMessageNum: int.strict(),
})
export type UnReadBean = RecordOf<typeof UnReadBean>

/** ChatInputBanner */
export const ChatInputBannerInfo = record('ChatInputBannerInfo', {
  bgPic: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  userIds: list.strict(int.strict()),
})
export type ChatInputBannerInfo = RecordOf<typeof ChatInputBannerInfo>

/** TouchOpen */
export const TouchOpenInfo = record('TouchOpenInfo', {
  touchType: text.strict(),
  touchValue: text.strict(),
  userIds: list.strict(int.strict()),
})
export type TouchOpenInfo = RecordOf<typeof TouchOpenInfo>

/** SystemChatUp */
export const SystemChatUpInfo = record('SystemChatUpInfo', {
  userId: int.strict(),
  content: text.strict(),
  friendUser: object.filled(ChatUser),
  user: object.filled(ChatUser),
  tips: object.strict(TplBean),
  receiverTips: object.strict(TplBean),
})
export type SystemChatUpInfo = RecordOf<typeof SystemChatUpInfo>

/** AntiFraudTips */
export const AntiFraudTipsBean = record('AntiFraudTipsBean', {
  userId: int.strict(),
  time: int.strict(),
  title: text.strict(),
  content: text.strict(),
  pic: list.strict(text.strict()),
})
export type AntiFraudTipsBean = RecordOf<typeof AntiFraudTipsBean>

/** ChatUpStatusClosed */
export const ChatUpStatusClosedBean = record('ChatUpStatusClosedBean', {
  msgType: text.strict(),
  targetType: text.strict(),
  msgId: text.strict(),
  userIds: list.strict(int.strict()),
  data: maybe(map.strict()),
})
export type ChatUpStatusClosedBean = RecordOf<typeof ChatUpStatusClosedBean>

/** IntimateChatTop */
export const GuideTopBean = record('GuideTopBean', {
  userId: int.strict(),
  headPic: text.strict(),
  nickname: text.strict(),
  imUserId: text.strict(),
  content: text.strict(),
})
export type GuideTopBean = RecordOf<typeof GuideTopBean>
