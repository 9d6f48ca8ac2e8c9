import { flag, int, list, map, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'
import { serverEvents } from '~/im/events/serverEvents'

export const FamilyLiveStartEvent = record('FamilyLiveStartEvent', {
  micNo: int.strict(),
  userId: int.strict(),
  micCount: int.strict(),
  actionType: text.strict(),
  showTitle: text.strict(),
  headPic: text.strict(),
  headFrame: text.strict(),
  nickname: brief(text.strict()),
  sex: text.strict(),
  roomIds: list.strict(int.strict()),
})
export type FamilyLiveStartEvent = RecordOf<typeof FamilyLiveStartEvent>

export const FamilyLiveStopEvent = record('FamilyLiveStopEvent', {
  roomIds: list.strict(int.strict()),
})
export type FamilyLiveStopEvent = RecordOf<typeof FamilyLiveStopEvent>

export const FamilyMemberEvent = record('FamilyMemberEvent', {
  age: int.strict(),
  userId: int.strict(),
  userLevel: int.strict(),
  charmLevel: int.strict(),
  micNo: int.strict(),
  seconds: int.strict(),
  score: int.strict(),
  roleLevel: int.strict(),
  familyRole: text.strict(),
  familyRolePic: text.strict(),
  familyRoleType: text.strict(),
  headPic: text.strict(),
  headFrame: text.strict(),
  nickname: brief(text.strict()),
  sex: text.strict(),
  onlineStatus: text.strict(),
  onlineStatusText: text.strict(),
  contribution: text.strict(),
  type: text.strict(),
  lock: flag(),
  speak: flag(),
  mute: flag(),
  muteOther: flag(),
  select: flag(),
  canManager: flag(),
  roomIds: list.strict(int.strict()),
})
export type FamilyMemberEvent = RecordOf<typeof FamilyMemberEvent>

export const FamilyOffMicEvent = record('FamilyOffMicEvent', {
  micNo: int.strict(),
  userId: int.strict(),
  roomIds: list.strict(int.strict()),
})
export type FamilyOffMicEvent = RecordOf<typeof FamilyOffMicEvent>

export const FamilyLockMicEvent = record('FamilyLockMicEvent', {
  micNo: int.strict(),
  roomIds: list.strict(int.strict()),
})
export type FamilyLockMicEvent = RecordOf<typeof FamilyLockMicEvent>

export const InviteOnMicEvent = record('InviteOnMicEvent', {
  friendId: int.strict(),
  roomId: int.strict(),
  userId: int.strict(),
  content: text.strict(),
  familyRolePic: text.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
})
export type InviteOnMicEvent = RecordOf<typeof InviteOnMicEvent>

export const RemoveFamilyEvent = record('RemoveFamilyEvent', {
  roomId: int.strict(),
  targetUserId: int.strict(),
  leaderId: int.strict(),
  targetNickname: brief(text.strict()),
  familyName: text.strict(),
})
export type RemoveFamilyEvent = RecordOf<typeof RemoveFamilyEvent>

export const RedPacketInfo = record('RedPacketInfo', {
  redId: int.strict(),
  userId: int.strict(),
  surplusSeconds: int.strict(),
  robBeans: int.strict(),
  roomId: int.strict(),
  familyId: int.strict(),
  familyCondition: text.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
  passFamilyCondition: text.strict(),
  passSexCondition: text.strict(),
  resultType: text.strict(),
  sexCondition: text.strict(),
  surplusRedCnt: text.strict(),
  timeCondition: text.strict(),
  title: text.strict(),
})
export type RedPacketInfo = RecordOf<typeof RedPacketInfo>

export const FamilyInfoChangeBean = record('FamilyInfoChangeBean', {
  chatMemberNum: int.strict(),
  roomId: int.strict(),
  numText: text.strict(),
})
export type FamilyInfoChangeBean = RecordOf<typeof FamilyInfoChangeBean>

export const FamilyOnlineUsersEvent = record('FamilyOnlineUsersEvent', {
  onlineNum: int.strict(),
  roomIds: list.strict(int.strict()),
  changes: list.strict(map.strict()),
})
export type FamilyOnlineUsersEvent = RecordOf<typeof FamilyOnlineUsersEvent>

export const FamilyVoiceRenameEvent = record('FamilyVoiceRenameEvent', {
  showTitle: text.strict(),
  actionType: text.strict(),
  roomIds: list.strict(int.strict()),
})
export type FamilyVoiceRenameEvent = RecordOf<typeof FamilyVoiceRenameEvent>

export const CRUserEnterBean = record('CRUserEnterBean', {
  userId: int.strict(),
  familyId: int.strict(),
  roomId: int.strict(),
  enterText: text.strict(),
  familyRoleType: text.strict(),
  headPic: text.strict(),
  nickname: brief(text.strict()),
  tips: text.strict(),
})
export type CRUserEnterBean = RecordOf<typeof CRUserEnterBean>

export const MessageRedPackageBean = record('MessageRedPackageBean', {
  redId: int.strict(),
  roomId: int.strict(),
  title: text.strict(),
  sexCondition: text.strict(),
  familyCondition: text.strict(),
})
export type MessageRedPackageBean = RecordOf<typeof MessageRedPackageBean>

/** The service's events about families, their voice rooms and red packets. */
export const familyEvents = serverEvents({
  StartAudioLiving: FamilyLiveStartEvent,
  StopAudioLiving: FamilyLiveStopEvent,
  OnMic: FamilyMemberEvent,
  OffMic: FamilyOffMicEvent,
  KickMic: FamilyOffMicEvent,
  LockMic: FamilyLockMicEvent,
  UnLockMic: FamilyLockMicEvent,
  InviteOnMic: InviteOnMicEvent,
  RemoveFamily: RemoveFamilyEvent,
  DisbandFamily: RemoveFamilyEvent,
  FamilyRedPacketStart: RedPacketInfo,
  FamilyRedPacketEnd: RedPacketInfo,
  FamilyInfoChange: FamilyInfoChangeBean,
  FamilyUserChange: FamilyOnlineUsersEvent,
  AudioLiveChange: FamilyVoiceRenameEvent,
  FamilyAdmission: CRUserEnterBean,
  RedPacket: MessageRedPackageBean,
})
