import { flag, int, list, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { serverEvents } from '~/im/events/serverEvents'

export const NetCallReceiveBean = record('NetCallReceiveBean', {
  callId: int.strict(),
  callUserId: int.strict(),
  ticketCount: int.strict(),
  discountName: text.strict(),
  userIds: list.strict(int.strict()),
})
export type NetCallReceiveBean = RecordOf<typeof NetCallReceiveBean>

export const NetCallAcceptBean = record('NetCallAcceptBean', {
  callId: int.strict(),
  startTime: int.strict(),
  billUserId: int.strict(),
  discountName: text.strict(),
  userIds: list.strict(int.strict()),
})
export type NetCallAcceptBean = RecordOf<typeof NetCallAcceptBean>

export const NetCallHangUpBean = record('NetCallHangUpBean', {
  callId: int.strict(),
  hangUpId: int.strict(),
  billUserId: int.strict(),
  duration: int.strict(),
  totalBeans: int.strict(),
  presentCash: text.strict(),
  finishType: text.strict(),
})
export type NetCallHangUpBean = RecordOf<typeof NetCallHangUpBean>

export const NetCallBalanceRemindBean = record('NetCallBalanceRemindBean', {
  callId: int.strict(),
  duration: int.strict(),
  tips: text.strict(),
  enough: flag(),
  freeUser: flag(),
  userIds: list.strict(int.strict()),
})
export type NetCallBalanceRemindBean = RecordOf<typeof NetCallBalanceRemindBean>

export const NetCallDeductBeansDetail = record('NetCallDeductBeansDetail', {
  totalBeans: int.strict(),
  ticketTtl: int.strict(),
  ticketCount: int.strict(),
  userIds: list.strict(int.strict()),
})
export type NetCallDeductBeansDetail = RecordOf<typeof NetCallDeductBeansDetail>

export const NetCallMatchInviteBean = record('NetCallMatchInviteBean', {
  friendId: int.strict(),
  callType: text.strict(),
  content: text.strict(),
  friendHeadPic: text.strict(),
  friendNickname: brief(text.strict()),
  imUserId: text.strict(),
  inviteId: text.strict(),
  freeTime: flag(),
  userIds: list.strict(int.strict()),
})
export type NetCallMatchInviteBean = RecordOf<typeof NetCallMatchInviteBean>

export const PhoneEvaluateTag = record('PhoneEvaluateTag', {
  content: text.strict(),
  key: text.strict(),
})
export type PhoneEvaluateTag = RecordOf<typeof PhoneEvaluateTag>

export const PhoneCallResultInfo = record('PhoneCallResultInfo', {
  callId: int.strict(),
  duration: int.strict(),
  nickName: brief(text.strict()),
  headPic: text.strict(),
  videoPic: text.strict(),
  bad: list.strict(PhoneEvaluateTag),
  good: list.strict(PhoneEvaluateTag),
})
export type PhoneCallResultInfo = RecordOf<typeof PhoneCallResultInfo>

export const AIReplyVoiceResult = record('AIReplyVoiceResult', {
  audioUrl: text.strict(),
})
export type AIReplyVoiceResult = RecordOf<typeof AIReplyVoiceResult>

/** The service's events about calls between two people, and about calls with an AI companion. */
export const callEvents = serverEvents({
  NetCallReceive: NetCallReceiveBean,
  NetCallAccept: NetCallAcceptBean,
  NetCallCancel: NetCallReceiveBean,
  NetCallHangUp: NetCallHangUpBean,
  NetCallRefuse: NetCallReceiveBean,
  NetCallDisconnect: NetCallHangUpBean,
  NetCallBusy: NetCallReceiveBean,
  NetCallBalanceRemind: NetCallBalanceRemindBean,
  NetCallFreeBalanceRemind: NetCallBalanceRemindBean,
  NetCallDeductBeans: NetCallDeductBeansDetail,
  NetCallMatchInvite: NetCallMatchInviteBean,
  VideoRateContent: PhoneCallResultInfo,
  AIRobotReplyAudio: AIReplyVoiceResult,
})
