import { isJsonMap, parseJsonMap } from '~/core/json'
import { type ChatMessage, contentOf } from '../models/ChatMessage'
import type { ChatInviteBean, ChatSystemBean } from '../models/contents'
import { asJsonText, asText, firstNonEmptyText, firstTextOf } from './jsonTexts'

// One line for a message that is not shown as a bubble. The texts differ from place to place on purpose.

export const callTypeLabel = (callType: string): string =>
  callType === 'Video' ? '[视频通话]' : callType === 'Voice' ? '[语音通话]' : '[通话]'

const sentInvites: Readonly<Record<string, string>> = {
  VideoCall: '已邀请对方视频通话',
  VoiceCall: '已邀请对方语音通话',
  RealName: '已邀请对方进行实名认证',
  RealHead: '已邀请对方真人认证',
  Game: '已邀请对方玩合成小鸡',
  AdGift: '已邀请对方送礼',
}

export function inviteSummaryText(invite: ChatInviteBean, sentByMe: boolean): string {
  return (sentByMe && sentInvites[invite.inviteType || invite.touchType]) || invite.content
}

export function systemNoticeTitle(notice: ChatSystemBean | null): string {
  return notice ? firstNonEmptyText([notice.body, notice.subTitle, notice.title], '系统通知') : '系统通知'
}

const labels: Readonly<Record<string, string>> = {
  Pic: '[图片]',
  Audio: '[语音]',
  Gift: '[赠送礼物]',
  Expression_Image: '[动画表情]',
  SendRoom: '[传送门]',
  MessageInvite: '[邀请]',
}

/** For the content of a message that was inserted on this device. */
export function commonContentSummary(type: string, context: unknown): string {
  const label = labels[type]
  if (label) return label
  const map = isJsonMap(context) ? context : parseJsonMap(asJsonText(context))
  if (type === 'Text') return firstTextOf(map) || asText(context)
  if (type !== 'Expression_Animation') return '你收到一条新消息'
  const name = firstNonEmptyText([asText(map?.name), firstTextOf(map)])
  return name ? `[${name}]` : '[动画表情]'
}

/** For a whole message, by its type. */
export function chatMessageSummary(message: ChatMessage): string {
  const { type, content } = message
  const label = labels[type]
  if (label) return label
  const jsonText = () => firstTextOf(isJsonMap(content) ? content : parseJsonMap(asJsonText(content)))
  switch (type) {
    case 'Text':
    case 'Welcome':
    case 'JoinFamily':
      return typeof content === 'string' ? content : jsonText()
    case 'Expression_Animation':
      return contentOf(message, type)?.name || '[动画表情]'
    case 'FamilyInvite':
      return '[家族邀请]'
    case 'RedPacketRainInvite':
      return '[红包雨邀请]'
    case 'PhoneRecord':
      return callTypeLabel(contentOf(message, type)?.callType ?? '')
    case 'SystemMessage':
      return contentOf(message, type)?.textTpl || '[系统消息]'
    case 'RedPacket':
      return contentOf(message, type)?.content ?? '[红包提醒]'
    case 'IntimateAttention':
      return contentOf(message, type)?.content ?? ''
    case 'Dynamic':
      return '[动态]'
    case 'SystemNotice':
      return systemNoticeTitle(contentOf(message, type))
    default:
      return jsonText()
  }
}
