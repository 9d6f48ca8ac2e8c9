import { int, list, map, maybe, type RecordOf, record, text } from '~/core/record'
import { serverEvents } from '~/im/events/serverEvents'

export const ChatInputBannerInfo = record('ChatInputBannerInfo', {
  bgPic: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
  userIds: list.strict(int.strict()),
})
export type ChatInputBannerInfo = RecordOf<typeof ChatInputBannerInfo>

export const TouchOpenInfo = record('TouchOpenInfo', {
  touchType: text.strict(),
  touchValue: text.strict(),
  userIds: list.strict(int.strict()),
})
export type TouchOpenInfo = RecordOf<typeof TouchOpenInfo>

export const ChatUpStatusClosedBean = record('ChatUpStatusClosedBean', {
  msgType: text.strict(),
  targetType: text.strict(),
  msgId: text.strict(),
  userIds: list.strict(int.strict()),
  data: maybe(map.strict()),
})
export type ChatUpStatusClosedBean = RecordOf<typeof ChatUpStatusClosedBean>

export const AntiFraudTipsBean = record('AntiFraudTipsBean', {
  userId: int.strict(),
  time: int.strict(),
  title: text.strict(),
  content: text.strict(),
  pic: list.strict(text.strict()),
})
export type AntiFraudTipsBean = RecordOf<typeof AntiFraudTipsBean>

export const UnReadBean = record('UnReadBean', {
  totalMessageNum: int.strict(),
  atMessageNum: int.strict(),
})
export type UnReadBean = RecordOf<typeof UnReadBean>

export const CpTaskChangeBean = record('CpTaskChangeBean', {
  nowCount: int.strict(),
  totalCount: int.strict(),
  taskCode: text.strict(),
  userIds: list.strict(int.strict()),
})
export type CpTaskChangeBean = RecordOf<typeof CpTaskChangeBean>

export const chatEvents = serverEvents({
  ChatInputBanner: ChatInputBannerInfo,
  TouchOpen: TouchOpenInfo,
  ChatUpStatusClosed: ChatUpStatusClosedBean,
  AntiFraudTips: AntiFraudTipsBean,
  UnRead: UnReadBean,
  CpTaskChange: CpTaskChangeBean,
})
