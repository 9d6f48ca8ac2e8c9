import { flag, int, json, list, object, type RecordOf, record, required, text } from '~/core/record'
import { CertGuide } from '~/home/info/HomeInfo'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { ChatUser } from '~/im/models/ChatUser'
import { IntimateBean } from '~/im/models/IntimateBean'
import { TplBean } from '~/im/models/TplBean'
import { QuickReplyBean } from '../quickReplies/FastReplyBean'

export const PrivateProp = record('PrivateProp', {
  count: int.strict(),
  goodsId: int.strict(),
  goodsName: text.strict(),
  goodsPic: text.strict(),
})
export type PrivateProp = RecordOf<typeof PrivateProp>

export const ChatBg = record('ChatBg', { bgType: text.strict(), url: text.strict() })
export type ChatBg = RecordOf<typeof ChatBg>

/** The floating icon of a coin bonus. */
export const GoldExpendIconVo = record('GoldExpendIconVo', {
  /** A label, or the remaining seconds as digits when `type` is false. */
  bottomContent: text.strict(),
  picUrl: text.strict(),
  type: flag(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type GoldExpendIconVo = RecordOf<typeof GoldExpendIconVo>

export const RedPacketRain = record('RedPacketRain', {
  bubbleText: text.strict(),
  icon: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type RedPacketRain = RecordOf<typeof RedPacketRain>

/** The warning of fraud above a chat. */
export const ChatRiskInfo = record('ChatRiskInfo', {
  content: text.strict(),
  detailPic: text.strict(),
  detailUrl: text.strict(),
})
export type ChatRiskInfo = RecordOf<typeof ChatRiskInfo>

/** The service's details of a private chat, without its messages. */
export const MessageDetailModel = record('MessageDetailModel', {
  user: required(object.filled(ChatUser)),
  friendUser: required(object.filled(ChatUser)),
  intimate: object.strict(IntimateBean),
  chargeRelationDesc: text.strict(),
  withdrawUrl: text.strict(),
  exchangeUrl: text.strict(),
  beans: int.strict(),
  /** The price of a message in coins, as the other side asks it. */
  msgFee: int.strict(),
  /** The prices of a minute by voice and by video, in coins. */
  voiceFee: int.strict(),
  videoFee: int.strict(),
  myVoiceFee: int.strict(),
  myVideoFee: int.strict(),
  answer: flag(),
  propList: list.strict(PrivateProp),
  chatTicketCnt: int.strict(),
  /** A tip that the chat shows as a notice. */
  tipsInfo: object.strict(TplBean),
  bagChange: flag(),
  adList: list.strict(AdItem),
  canQuickVoice: flag(),
  canUseSystemReply: flag(),
  showSystemReply: flag(),
  quickReplyTextList: list.strict(QuickReplyBean),
  cp: flag(),
  freeTime: flag(),
  chatBg: object.strict(ChatBg),
  postInfo: json(),
  openChatSearch: text.strict(),
  marriageIndex: text.strict(),
  needChatGuide: flag(),
  needQuickReplyAddTips: flag(),
  certGuide: object.strict(CertGuide),
  goldExpendIconVo: object.strict(GoldExpendIconVo),
  redPacketRain: object.strict(RedPacketRain),
  riskInfo: object.strict(ChatRiskInfo),
  safetyTips: text.strict(),
})
export type MessageDetailModel = RecordOf<typeof MessageDetailModel>

export const Text2AudioResult = record('Text2AudioResult', { audioUrl: text.strict() })
export type Text2AudioResult = RecordOf<typeof Text2AudioResult>
