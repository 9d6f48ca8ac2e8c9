import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import type { ChatInviteBean, ChatSystemBean } from '~/im/models/contents'

const firstFilled = (...texts: string[]) => texts.find((text) => text.trim() !== '') ?? ''

export const inviteKind = ({ inviteType, touchType }: ChatInviteBean): string => inviteType || touchType

const ownInvites: Readonly<Record<string, string>> = {
  VideoCall: '已邀请对方视频通话',
  VoiceCall: '已邀请对方语音通话',
  RealName: '已邀请对方实名认证',
  RealHead: '已邀请对方真人认证',
  Game: '已邀请对方玩合成小鸡',
  AdGift: '已邀请对方送礼物',
}

export const inviteText = ({ content, title }: ChatInviteBean): string => firstFilled(content, title)

/** The line that a message leaves in the middle of the chat; empty for none. */
export function noticeText(message: ChatMessage): string {
  const { type, content } = message
  if (type === 'RecallMessage') return typeof content === 'string' ? content : ''
  if (type === 'MessageInvite') {
    const invite = contentOf(message, 'MessageInvite')
    if (!invite) return ''
    const kind = inviteKind(invite)
    if (Object.hasOwn(ownInvites, kind)) return ownInvites[kind] ?? ''
    return firstFilled(invite.content, invite.title, invite.touchText).trim()
  }
  if (type === 'IntimateAttention' || type === 'RedPacket') {
    return contentOf(message, 'IntimateAttention', 'RedPacket')?.content.trim() ?? ''
  }
  if (typeof content !== 'object' || content === null) return ''
  const { body = '', subTitle = '', title = '' } = content as Partial<ChatSystemBean>
  return firstFilled(...[body, subTitle, title].filter((text) => typeof text === 'string'))
}
