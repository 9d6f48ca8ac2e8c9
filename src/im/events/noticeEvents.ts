import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { ChatUser } from '../models/ChatUser'
import { IntimateBean } from '../models/IntimateBean'
import { TplBean } from '../models/TplBean'
import { serverEvents } from './serverEvents'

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

export const CommonToast = record('CommonToast', {
  content: text.strict(),
})
export type CommonToast = RecordOf<typeof CommonToast>

export const CommonImgPopMsgBean = record('CommonImgPopMsgBean', {
  pic: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type CommonImgPopMsgBean = RecordOf<typeof CommonImgPopMsgBean>

export const VideoMaskBean = record('VideoMaskBean', {
  maskUserId: int.strict(),
  content: text.strict(),
  show: text.strict(),
  title: text.strict(),
})
export type VideoMaskBean = RecordOf<typeof VideoMaskBean>

export const AwardDetail = record('AwardDetail', {
  awardPic: text.strict(),
  awardName: text.strict(),
  awardCount: text.strict(),
  awardPicRes: int.strict(),
  tips: text.strict(),
  title: text.strict(),
  touchName: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  noText: text.strict(),
})
export type AwardDetail = RecordOf<typeof AwardDetail>

export const AwardDetailList = record('AwardDetailList', {
  tips: text.strict(),
  title: text.strict(),
  touchName: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  noText: text.strict(),
  awardList: list.strict(AwardDetail),
})
export type AwardDetailList = RecordOf<typeof AwardDetailList>

export const GoldExpendPopBean = record('GoldExpendPopBean', {
  totalBean: int.strict(),
  consumeBean: int.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  title: text.strict(),
  picValue: text.strict(),
})
export type GoldExpendPopBean = RecordOf<typeof GoldExpendPopBean>

export const UserUpLevelBean = record('UserUpLevelBean', {
  newLevel: int.strict(),
  levelType: text.strict(),
  headPic: text.strict(),
  friendHeadPic: text.strict(),
})
export type UserUpLevelBean = RecordOf<typeof UserUpLevelBean>

export const GuideTopBean = record('GuideTopBean', {
  userId: int.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
  imUserId: text.strict(),
  content: text.strict(),
})
export type GuideTopBean = RecordOf<typeof GuideTopBean>

export const SystemChatUpInfo = record('SystemChatUpInfo', {
  userId: int.strict(),
  content: text.strict(),
  friendUser: object.filled(ChatUser),
  user: object.filled(ChatUser),
  tips: object.strict(TplBean),
  receiverTips: object.strict(TplBean),
})
export type SystemChatUpInfo = RecordOf<typeof SystemChatUpInfo>

export const OperatorMessageBean = record('OperatorMessageBean', {
  programId: int.strict(),
  nickname: brief(text.strict()),
  time: text.strict(),
  toast: text.strict(),
})
export type OperatorMessageBean = RecordOf<typeof OperatorMessageBean>

/** Events by which the service shows or changes something for the user, whichever page is open. */
export const noticeEvents = serverEvents({
  CommonNotice: TopPushCommonBean,
  CommonPopupMsg: CommonDialogMsgBean,
  CommonToastMsg: CommonToast,
  CommonImgPop: CommonImgPopMsgBean,
  CommonMaskMsg: VideoMaskBean,
  CommonAward: AwardDetail,
  CommonAwardList: AwardDetailList,
  GoldExpendPop: GoldExpendPopBean,
  UserUpLevel: UserUpLevelBean,
  IntimateChange: IntimateBean,
  IntimateChatTop: GuideTopBean,
  SystemChatUp: SystemChatUpInfo,
  ChatTips: TplBean,
  BanUser: OperatorMessageBean,
  BanUserDevice: OperatorMessageBean,
})
