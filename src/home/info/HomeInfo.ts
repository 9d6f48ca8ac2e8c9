import { flag, int, list, maybe, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

const textOrNull = () => maybe(text.strict())

/** An entry at the top of the home page. */
export const HomeFeature = record('HomeFeature', {
  featureType: text.strict(),
  /** The address of the feature's picture. */
  dynamicUrl: text.strict(),
  subTitle: text.strict(),
  title: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  subTitleColor: text.strict(),
  titleColor: text.strict(),
  fullHeight: text.strict(),
})
export type HomeFeature = RecordOf<typeof HomeFeature>

/** A dialog that the server asks for. */
export const CommonDialogMsg = record('CommonDialogMsg', {
  title: text.strict(),
  content: text.strict(),
  pic: text.strict(),
  confirmBtnText: text.strict(),
  cancelBtnText: text.strict(),
  cancelable: flag.orNull(),
  touchType: text.strict(),
  touchValue: text.strict(),
  clickCancel: flag.orNull(),
  mode: text.strict(),
})
export type CommonDialogMsg = RecordOf<typeof CommonDialogMsg>

/** Invites the user to have something verified. */
export const CertGuide = record('CertGuide', {
  content: text.strict(),
  /** The part of the content that is emphasised. */
  highlightContent: text.strict(),
  iconUrl: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type CertGuide = RecordOf<typeof CertGuide>

const ReceiveMessageChild = record('ReceiveMessageChild', {
  award: text.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
})

const ReceiveHeadMessage = record('ReceiveHeadMessage', {
  iconUrl: text.strict(),
  receiveMessages: list.strict(ReceiveMessageChild),
  title: text.strict(),
  underPic: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})

const DownLoadRedPacketPopInfo = record('DownLoadRedPacketPopInfo', {
  award: text.strict(),
  confirmBtnText: text.strict(),
  content: text.strict(),
  downloadUrl: text.strict(),
  endTime: int(),
  note: text.strict(),
  title: text.strict(),
  userId: int(),
  push: flag(),
})

const NewcomerTask = record('NewcomerTask', {
  authType: text.strict(),
  awardCash: text.strict(),
  status: text.strict(),
  taskDesc: text.strict(),
})

const NewcomerTaskInfo = record('NewcomerTaskInfo', {
  taskList: list.strict(NewcomerTask),
  totalAwardCash: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})

const HomeLiveInfo = record('HomeLiveInfo', { liveSessionId: text.strict(), showLive: flag() })

/** A flag that is true when its key is missing, and false when its value can't be read. */
const flagUnlessSaid = () => ({ ...flag(), missing: true })

/** What the service wants the home page to show to this user. */
export const HomeInfo = record('HomeInfo', {
  videoMatch: flag.orNull(),
  redPacketCount: int(),
  showSignPopup: flag(),
  forceBindMobile: flag(),
  showVideoMatch: flag(),
  showAdvertAward: textOrNull(),
  showAdvertAwardInTop: flag.orNull(),
  /** The list that is shown first: the second list when this contains "new", otherwise the first. */
  defaultTab: textOrNull(),
  taskInfo: object.strict(NewcomerTaskInfo),
  featuresList: list.strict(HomeFeature),
  certGuide: object.strict(CertGuide),
  popupMsg: object.strict(CommonDialogMsg),
  livePopupMsg: object.strict(CommonDialogMsg),
  receiveMessage: object.strict(ReceiveHeadMessage),
  grayMode: flag(),
  downloadRedPacketMsgPop: object.strict(DownLoadRedPacketPopInfo),
  homeLiveInfo: object.strict(HomeLiveInfo),
  showVideoTable: flag(),
  showMatchmaker: flag(),
  showAITable: flag(),
  showAudioTable: flagUnlessSaid(),
  showVideoRecomTable: flagUnlessSaid(),
})
export type HomeInfo = RecordOf<typeof HomeInfo>
