import { int, type RecordOf, record, text } from '~/core/record'
import { peerPage } from '../decode/peerLinks'
import { messageType } from './MessageType'

export const ChatInviteBean = record('ChatInviteBean', {
  content: text.strict(),
  /** A flag written as a text, to be read with `parseBool`. */
  readOnly: text.strict(),
  touchType: text.strict(),
  touchText: text.strict(),
  touchValue: text.strict(),
  inviteType: text.strict(),
  pic: text.strict(),
  title: text.strict(),
  giftId: int.strict(),
})
export type ChatInviteBean = RecordOf<typeof ChatInviteBean>

export const RedPackageRainInviteBean = record('RedPackageRainInviteBean', {
  activityId: text.strict(),
  content: text.strict(),
  inviteUrl: text.strict(),
})
export type RedPackageRainInviteBean = RecordOf<typeof RedPackageRainInviteBean>

/** The kind of an invitation: "VideoCall", "RealName", "Game" … */
export const inviteKind = ({ inviteType, touchType }: ChatInviteBean): string => inviteType || touchType

export const UNSENT_INVITE = '邀请发送失败'

const sentInvites: Readonly<Record<string, string>> = {
  VideoCall: '已邀请对方视频通话',
  VoiceCall: '已邀请对方语音通话',
  RealName: '已邀请对方进行实名认证',
  RealHead: '已邀请对方真人认证',
  Game: '已邀请对方玩合成小鸡',
  AdGift: '已邀请对方送礼',
}

/** An invitation to a call, a verification, a game …: a card for the invited person, a line for the sender. */
export const inviteMessage = messageType(ChatInviteBean, {
  summary: () => '[邀请]',
  preview: (invite, sentByMe) => (sentByMe && sentInvites[inviteKind(invite)]) || invite.content,
  ownPlace: 'notice',
  fromPeer: (invite) => ({ ...invite, touchValue: peerPage(invite.touchValue, 'games') }),
})

export const familyInviteMessage = messageType(ChatInviteBean, { summary: () => '[家族邀请]' })

export const redPacketRainInviteMessage = messageType(RedPackageRainInviteBean, {
  summary: () => '[红包雨邀请]',
  fromPeer: (invite) => ({ ...invite, inviteUrl: '' }),
})
