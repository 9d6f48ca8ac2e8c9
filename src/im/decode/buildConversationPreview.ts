import { isJsonMap, type JsonMap, parseJsonMap, repairLoneSurrogates } from '~/core/json'
import type { ImConversation, ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { ChatUser, type TotalUserInfo } from '../models/ChatUser'
import * as Contents from '../models/contents'
import type { RoomUserChatExtra } from '../models/RoomUserChatExtra'
import { isMyImUserId, myUserId } from '../userIds'
import { isTrustedSender, roomExtraOfText, usersOfRoomExtra } from './carriedUsers'
import { commandDataAsMap, fromCommandText, splitCommandText } from './commands'
import { parseCommonMessage, parsePrivateCustomMessage } from './customMessages'
import { asText, coerceJsonMap, firstNonEmptyText, firstTextOf } from './jsonTexts'
import { parseImMessage } from './parseImMessage'
import { callTypeLabel, chatMessageSummary, inviteSummaryText, systemNoticeTitle } from './summaries'

/** A conversation as the list shows it. */
export interface ConversationPreview {
  readonly conversation: ImConversation
  readonly peer: ChatUser | null
  readonly previewText: string
  readonly systemChat: boolean
}

const isEmptyChatUser = (user: ChatUser) => ChatUser.equal(user, ChatUser.missing)

export function pickPeerUser(users: TotalUserInfo | null, myId: number | null): ChatUser | null {
  if (!users) return null
  const order = users.sender.userId === myId ? [users.receiver, users.sender] : [users.sender, users.receiver]
  return order.find((user) => !isEmptyChatUser(user)) ?? null
}

function peerFromRoomExtra(extra: RoomUserChatExtra, myId: number | null): ChatUser | null {
  const { sender, receiver } = usersOfRoomExtra(extra)
  return extra.userId !== myId ? sender : extra.targetUserObj && receiver
}

/** Never fails: what cannot be read leaves its part empty. */
export function buildConversationPreview(conversation: ImConversation): ConversationPreview {
  const message = conversation.lastMessage
  if (!message) return { conversation, peer: null, previewText: '', systemChat: false }
  const myId = myUserId()
  let peer: ChatUser | null = null
  let systemChat = false

  guard('解析消息业务 extra 失败: ', () => {
    const extra = roomExtraOfText(message.extra)
    if (!extra || !isTrustedSender(usersOfRoomExtra(extra).sender, message)) return
    peer = peerFromRoomExtra(extra, myId)
    systemChat = extra.userId === myId && (extra.extraAttribute?.systemChat ?? false)
  })
  const common = parseCommonMessage(message)
  if (common) {
    const trusted = common.users && isTrustedSender(common.users.sender, message) ? common.users : null
    peer = pickPeerUser(trusted, myId) ?? peer
    systemChat = common.business?.systemChat ?? systemChat
  }

  let previewText = ''
  guard('解析会话列表内容失败: ', () => {
    previewText = common
      ? commonPreview(common.type, common.content, message)
      : messagePreview(message, conversation.unreadCount)
  })
  if (previewText.trim() === '' || !peer) {
    guard('解析会话兜底消息失败: ', () => {
      const decoded = parseImMessage(message)
      peer ??= pickPeerUser(decoded.userInfo, myId)
      systemChat ||= decoded.business.systemChat
      if (previewText.trim() === '') previewText = chatMessageSummary(decoded) || decoded.summary
    })
  }
  return { conversation, peer, previewText: repairLoneSurrogates(previewText), systemChat }
}

function guard(failure: string, step: () => void): void {
  try {
    step()
  } catch (error) {
    log.error(failure, error)
  }
}

const fixedPreviews: Readonly<Record<string, string>> = {
  Pic: '[图片]',
  Audio: '[语音]',
  Gift: '[赠送礼物]',
  SendRoom: '[传送门]',
  FamilyInvite: '[家族邀请]',
  RedPacketRainInvite: '[红包雨邀请]',
  Expression_Image: '[动画表情]',
  SystemMessage: '[系统消息]',
  Dynamic: '[动态]',
}

function messagePreview(message: ImMessage, unread: number): string {
  const { content, targetId } = message
  if (content.kind === 'image') return '[图片]'
  if (content.kind === 'voice') return '[语音]'
  if (content.kind === 'text') return textPreview(targetId, asText(content.text), unread)
  const custom = parsePrivateCustomMessage(message)
  if (!custom) return ''
  const { type, context } = custom
  if (type === 'Pic' || type === 'Audio') return ''
  if (type === 'Welcome' || type === 'JoinFamily') return firstTextOf(parseJsonMap(context))
  return fixedPreviews[type] ?? recordPreview(type, parseJsonMap(context) ?? {}, message)
}

function commonPreview(type: string, content: unknown, message: ImMessage): string {
  const fixed = fixedPreviews[type]
  if (fixed) return fixed
  if (type === 'Text') return asText(content)
  if (type === 'Welcome' || type === 'JoinFamily') return isJsonMap(content) ? asText(content.content) : ''
  if (type === 'SystemNotice') return systemNoticeTitle(Contents.ChatSystemBean.read(content))
  return recordPreview(type, content, message)
}

function recordPreview(type: string, content: unknown, message: ImMessage): string {
  switch (type) {
    case 'Expression_Animation':
      return Contents.ExpressionAnimationBean.read(content).name
    case 'MessageInvite': {
      const invite = Contents.ChatInviteBean.read(content)
      return inviteSummaryText(invite, isMyImUserId(message.senderUserId))
    }
    case 'PhoneRecord':
      return callTypeLabel(Contents.ChatCallRecordBean.read(content).callType)
    case 'RedPacket':
      return Contents.FateMatchBean.read(content).content
    case 'IntimateAttention':
      return Contents.IntimateTouchBean.read(content).content
    default:
      return ''
  }
}

function textPreview(targetId: string, text: string, unread: number): string {
  switch (targetId) {
    case 'systemNoticeSender':
      return systemNoticeTitle(fromCommandText(Contents.ChatSystemBean, text))
    case 'friendNoticeSender':
      return friendNoticePreview(text)
    case 'praiseNoticeSender': {
      if (unread < 1) return '赞你的都在这'
      const name = asText(noticeContext(text).nickname)
      return name ? `${name} 给你点赞` : '有人给你点赞'
    }
    case 'commentNoticeSender': {
      if (unread < 1) return '评论你的都在这'
      const context = noticeContext(text)
      const name = asText(context.nickname)
      const comment = asText(context.comment)
      if (!name && !comment) return friendNoticePreview(text)
      return comment ? `${name}： ${comment}` : name
    }
    default:
      return text
  }
}

/** What a notice is about: its text is a command text, or the JSON object of the command's data. */
function noticeContext(text: string): JsonMap {
  const command = splitCommandText(text)[0]
  const data = (command && commandDataAsMap(command)) ?? parseJsonMap(text)
  return coerceJsonMap(data?.context)
}

/** Never the raw JSON: a notice that says nothing itself is named by its kind. */
function friendNoticePreview(text: string): string {
  const context = noticeContext(text)
  const whole = parseJsonMap(text)
  const said = [context.body, context.context, context.content, context.comment, whole?.content, whole?.body]
  return firstNonEmptyText(said.map(asText), /^\s*[[{]/.test(text) ? '[好友通知]' : text)
}
