import { flag, int, list, map, mapOf, maybe, type RecordOf, record, text } from '~/core/record'

// Payloads of the server's events about calls, video matching, anonymous voice and fate matching. Each names the event kinds that carry it.

/** NetCallReceive, NetCallCancel, NetCallRefuse, NetCallBusy */
export const NetCallReceiveBean = record('NetCallReceiveBean', {
  callId: int.strict(),
  callUserId: int.strict(),
  ticketCount: int.strict(),
  discountName: text.strict(),
  userIds: list.strict(int.strict()),
})
export type NetCallReceiveBean = RecordOf<typeof NetCallReceiveBean>

/** NetCallAccept */
export const NetCallAcceptBean = record('NetCallAcceptBean', {
  callId: int.strict(),
  startTime: int.strict(),
  billUserId: int.strict(),
  discountName: text.strict(),
  userIds: list.strict(int.strict()),
})
export type NetCallAcceptBean = RecordOf<typeof NetCallAcceptBean>

/** NetCallDeductBeans */
export const NetCallDeductBeansDetail = record('NetCallDeductBeansDetail', {
  totalBeans: int.strict(),
  ticketTtl: int.strict(),
  ticketCount: int.strict(),
  userIds: list.strict(int.strict()),
})
export type NetCallDeductBeansDetail = RecordOf<typeof NetCallDeductBeansDetail>

/** NetCallHangUp, NetCallDisconnect */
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

/** NetCallBalanceRemind, NetCallFreeBalanceRemind */
export const NetCallBalanceRemindBean = record('NetCallBalanceRemindBean', {
  callId: int.strict(),
  duration: int.strict(),
  tips: text.strict(),
  enough: flag(),
  freeUser: flag(),
  userIds: list.strict(int.strict()),
})
export type NetCallBalanceRemindBean = RecordOf<typeof NetCallBalanceRemindBean>

/** NetCallMatchInvite */
export const NetCallMatchInviteBean = record('NetCallMatchInviteBean', {
  friendId: int.strict(),
  callType: text.strict(),
  content: text.strict(),
  friendHeadPic: text.strict(),
  friendNickname: text.strict(),
  imUserId: text.strict(),
  inviteId: text.strict(),
  freeTime: flag(),
  userIds: list.strict(int.strict()),
})
export type NetCallMatchInviteBean = RecordOf<typeof NetCallMatchInviteBean>

export const MatchUserInfo = record('MatchUserInfo', {
  age: int.strict(),
  userId: int.strict(),
  headPic: text.strict(),
  videoUrl: text.strict(),
  videoCover: text.strict(),
  nickName: text.strict(),
  nickColor: text.strict(),
  vip: flag(),
})
export type MatchUserInfo = RecordOf<typeof MatchUserInfo>

/** VideoMatchList */
export const VideoMatchSelectListInfo = record('VideoMatchSelectListInfo', {
  beans: int.strict(),
  minute: int.strict(),
  userIds: list.strict(int.strict()),
  matchUserInfos: list.strict(MatchUserInfo),
})
export type VideoMatchSelectListInfo = RecordOf<typeof VideoMatchSelectListInfo>

export const PhoneEvaluateTag = record('PhoneEvaluateTag', {
  content: text.strict(),
  key: text.strict(),
})
export type PhoneEvaluateTag = RecordOf<typeof PhoneEvaluateTag>

/** VideoRateContent */
export const PhoneCallResultInfo = record('PhoneCallResultInfo', {
  callId: int.strict(),
  duration: int.strict(),
  nickName: text.strict(),
  headPic: text.strict(),
  videoPic: text.strict(),
  bad: list.strict(PhoneEvaluateTag),
  good: list.strict(PhoneEvaluateTag),
})
export type PhoneCallResultInfo = RecordOf<typeof PhoneCallResultInfo>

/** VideoMatchSuccess */
export const VideoMatchSuccessBean = record('VideoMatchSuccessBean', {
  callId: int.strict(),
  userIds: list.strict(int.strict()),
})
export type VideoMatchSuccessBean = RecordOf<typeof VideoMatchSuccessBean>

/** AIRobotReplyAudio */
export const AIReplyVoiceResult = record('AIReplyVoiceResult', {
  audioUrl: text.strict(),
})
export type AIReplyVoiceResult = RecordOf<typeof AIReplyVoiceResult>

/** VideoMatchTimeOut, VideoMatchCancel */
export const UserIdsBean = record('UserIdsBean', {
  userIds: list.strict(int.strict()),
})
export type UserIdsBean = RecordOf<typeof UserIdsBean>

/** AnonyVoiceTimeout, LianPayNotify */
export const UserIdListBean = record('UserIdListBean', {
  userIds: list.strict(int.strict()),
})
export type UserIdListBean = RecordOf<typeof UserIdListBean>

/** AnonyVoiceOpen, AnonyVoiceUnveil */
export const UserInfoInRoom = record('UserInfoInRoom', {
  age: int.strict(),
  anchorLevel: int.strict(),
  royalLevel: int.strict(),
  userId: int.strict(),
  userLevel: int.strict(),
  magpieCnt: int.strict(),
  prettyNumLevel: int.strict(),
  authMark: text.strict(),
  city: text.strict(),
  headPic: text.strict(),
  headPicFrame: text.strict(),
  mySign: text.strict(),
  nickname: text.strict(),
  nickcolor: text.strict(),
  royalPic: text.strict(),
  sex: text.strict(),
  userTag: text.strict(),
  canInteractive: flag(),
  canReport: flag(),
  follow: flag(),
  hasOperate: flag(),
  showAt: flag(),
  showAddFriend: flag(),
  showPrivateChat: flag(),
  showHomePage: flag(),
  mystery: flag(),
  badgesPic: list.strict(text.strict()),
  magpieList: list.strict(text.strict()),
  userTags: list.strict(text.strict()),
  prettyNum: maybe(int.strict()),
  prettyId: maybe(int.strict()),
  intimateVO: maybe(map.strict()),
  anchorBadges: list.strict(map.strict()),
  achievementInfo: maybe(map.strict()),
})
export type UserInfoInRoom = RecordOf<typeof UserInfoInRoom>

/** AnonyVoiceConnect */
export const AnonyVoiceSuccess = record('AnonyVoiceSuccess', {
  callId: int.strict(),
  duration: int.strict(),
  channelId: text.strict(),
  userIds: list.strict(int.strict()),
  userData: maybe(map.strict()),
})
export type AnonyVoiceSuccess = RecordOf<typeof AnonyVoiceSuccess>

/** AnonyVoiceHangUp */
export const AnonyVoiceHangUpBean = record('AnonyVoiceHangUpBean', {
  callId: int.strict(),
  userId: int.strict(),
})
export type AnonyVoiceHangUpBean = RecordOf<typeof AnonyVoiceHangUpBean>

/** AnonyVoiceInvite */
export const AnonyVoiceInviteBean = record('AnonyVoiceInviteBean', {
  inviteUserId: int.strict(),
  inviteTime: int.strict(),
  pushContent: text.strict(),
  pushTitle: text.strict(),
})
export type AnonyVoiceInviteBean = RecordOf<typeof AnonyVoiceInviteBean>

/** AnonyVoiceCancel */
export const AnonyVoiceCancelBean = record('AnonyVoiceCancelBean', {
  inviteUserId: int.strict(),
})
export type AnonyVoiceCancelBean = RecordOf<typeof AnonyVoiceCancelBean>

/** FateQuickMatch */
export const FateQuickMatchBean = record('FateQuickMatchBean', {
  noReplyNum: int.strict(),
  expTime: int.strict(),
  fateId: text.strict(),
  quickChat: text.strict(),
  userInfo: maybe(map.strict()),
})
export type FateQuickMatchBean = RecordOf<typeof FateQuickMatchBean>

/** FateQuickMatchChange */
export const FateQuickMatchChangeBean = record('FateQuickMatchChangeBean', {
  noReplyNum: int.strict(),
  fateInfo: mapOf.strict(text.strict()),
})
export type FateQuickMatchChangeBean = RecordOf<typeof FateQuickMatchChangeBean>

/** FateMatch */
export const FateMatchBean = record('FateMatchBean', {
  friendId: int.strict(),
  redPacketTtl: int.strict(),
  redPacketCount: int.strict(),
  content: text.strict(),
  imUserId: text.strict(),
  headPic: text.strict(),
  nickname: text.strict(),
  redPacketCome: flag(),
})
export type FateMatchBean = RecordOf<typeof FateMatchBean>
