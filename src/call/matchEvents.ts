import { flag, int, list, map, mapOf, maybe, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { serverEvents } from '~/im/events/serverEvents'

export const MatchUserInfo = record('MatchUserInfo', {
  age: int.strict(),
  userId: int.strict(),
  headPic: text.strict(),
  videoUrl: text.strict(),
  videoCover: text.strict(),
  nickName: brief(text.strict()),
  nickColor: text.strict(),
  vip: flag(),
})
export type MatchUserInfo = RecordOf<typeof MatchUserInfo>

export const VideoMatchSelectListInfo = record('VideoMatchSelectListInfo', {
  beans: int.strict(),
  minute: int.strict(),
  userIds: list.strict(int.strict()),
  matchUserInfos: list.strict(MatchUserInfo),
})
export type VideoMatchSelectListInfo = RecordOf<typeof VideoMatchSelectListInfo>

export const VideoMatchSuccessBean = record('VideoMatchSuccessBean', {
  callId: int.strict(),
  userIds: list.strict(int.strict()),
})
export type VideoMatchSuccessBean = RecordOf<typeof VideoMatchSuccessBean>

export const UserIdsBean = record('UserIdsBean', {
  userIds: list.strict(int.strict()),
})
export type UserIdsBean = RecordOf<typeof UserIdsBean>

export const AnonyVoiceSuccess = record('AnonyVoiceSuccess', {
  callId: int.strict(),
  duration: int.strict(),
  channelId: text.strict(),
  userIds: list.strict(int.strict()),
  userData: maybe(map.strict()),
})
export type AnonyVoiceSuccess = RecordOf<typeof AnonyVoiceSuccess>

export const AnonyVoiceHangUpBean = record('AnonyVoiceHangUpBean', {
  callId: int.strict(),
  userId: int.strict(),
})
export type AnonyVoiceHangUpBean = RecordOf<typeof AnonyVoiceHangUpBean>

export const UserInfoInRoom = record('UserInfoInRoom', {
  age: int.strict(),
  anchorLevel: int.strict(),
  royalLevel: int.strict(),
  userId: int.strict(),
  userLevel: int.strict(),
  magpieCnt: int.strict(),
  prettyNumLevel: int.strict(),
  authMark: text.strict(),
  city: brief(text.strict()),
  headPic: text.strict(),
  headPicFrame: text.strict(),
  mySign: brief(text.strict()),
  nickname: brief(text.strict()),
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

export const AnonyVoiceInviteBean = record('AnonyVoiceInviteBean', {
  inviteUserId: int.strict(),
  inviteTime: int.strict(),
  pushContent: text.strict(),
  pushTitle: text.strict(),
})
export type AnonyVoiceInviteBean = RecordOf<typeof AnonyVoiceInviteBean>

export const AnonyVoiceCancelBean = record('AnonyVoiceCancelBean', {
  inviteUserId: int.strict(),
})
export type AnonyVoiceCancelBean = RecordOf<typeof AnonyVoiceCancelBean>

export const FateQuickMatchBean = record('FateQuickMatchBean', {
  noReplyNum: int.strict(),
  expTime: int.strict(),
  fateId: text.strict(),
  quickChat: text.strict(),
  userInfo: maybe(map.strict()),
})
export type FateQuickMatchBean = RecordOf<typeof FateQuickMatchBean>

export const FateQuickMatchChangeBean = record('FateQuickMatchChangeBean', {
  noReplyNum: int.strict(),
  fateInfo: mapOf.strict(text.strict()),
})
export type FateQuickMatchChangeBean = RecordOf<typeof FateQuickMatchChangeBean>

export const FateMatchBean = record('FateMatchBean', {
  friendId: int.strict(),
  redPacketTtl: int.strict(),
  redPacketCount: int.strict(),
  content: text.strict(),
  imUserId: text.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
  redPacketCome: flag(),
})
export type FateMatchBean = RecordOf<typeof FateMatchBean>

export const UserAuthEventBean = record('UserAuthEventBean', {
  videoMatch: flag(),
})
export type UserAuthEventBean = RecordOf<typeof UserAuthEventBean>

/** The service's events about calls and chats with people whom it has picked: by video, by anonymous voice, by fate. */
export const matchEvents = serverEvents({
  UserAuthChange: UserAuthEventBean,
  VideoMatchList: VideoMatchSelectListInfo,
  VideoMatchSuccess: VideoMatchSuccessBean,
  VideoMatchTimeOut: UserIdsBean,
  VideoMatchCancel: UserIdsBean,
  AnonyVoiceTimeout: UserIdsBean,
  AnonyVoiceConnect: AnonyVoiceSuccess,
  AnonyVoiceHangUp: AnonyVoiceHangUpBean,
  AnonyVoiceOpen: UserInfoInRoom,
  AnonyVoiceUnveil: UserInfoInRoom,
  AnonyVoiceInvite: AnonyVoiceInviteBean,
  AnonyVoiceCancel: AnonyVoiceCancelBean,
  FateQuickMatch: FateQuickMatchBean,
  FateQuickMatchChange: FateQuickMatchChangeBean,
  FateMatch: FateMatchBean,
})
