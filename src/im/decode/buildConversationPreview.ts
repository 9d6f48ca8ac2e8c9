import type { ImConversation } from '~/platform/im'
import { messageTypeOf } from '../messageTypes/messageTypes'
import type { ChatMessage } from '../models/ChatMessage'
import type { ChatUser, TotalUserInfo } from '../models/ChatUser'
import { isNoticeConversation } from '../serviceAccounts'
import { isMyImUserId, parseSenderIdNum } from '../userIds'
import { noticePreview } from './notices'
import { parseImMessage } from './parseImMessage'

/** A conversation with what the list shows of it. */
export interface ConversationPreview {
  readonly conversation: ImConversation
  /** The other person as the service describes them; until it has answered, as their own message does. */
  readonly peer: ChatUser | null
  readonly previewText: string
  /** Whether the service has written to the peer in the user's name. */
  readonly systemChat: boolean
}

/** Makes the preview of a conversation. Never fails: an unreadable part stays empty. */
export function buildConversationPreview(conversation: ImConversation): ConversationPreview {
  const last = conversation.lastMessage
  if (!last) return { conversation, peer: null, previewText: '', systemChat: false }
  const message = parseImMessage(last)
  const sentByMe = isMyImUserId(last.senderUserId)
  const { targetId, content } = last
  return {
    conversation,
    peer: peerOf(message.userInfo, sentByMe, targetId),
    previewText:
      content.kind === 'text' && isNoticeConversation(targetId) && message.type !== 'SystemNotice'
        ? noticePreview(targetId, content.text, conversation.unreadCount)
        : previewOf(message, sentByMe),
    systemChat: sentByMe && message.business.systemChat,
  }
}

function previewOf({ type, content, summary }: ChatMessage, sentByMe: boolean): string {
  const preview = content ? messageTypeOf(type)?.preview?.(content, sentByMe) : ''
  return preview?.trim() ? preview : summary
}

function peerOf({ sender, receiver }: TotalUserInfo, sentByMe: boolean, targetId: string): ChatUser | null {
  const card = sentByMe ? receiver : sender
  return card.nickname ? { ...card, userId: parseSenderIdNum(targetId) ?? 0 } : null
}
