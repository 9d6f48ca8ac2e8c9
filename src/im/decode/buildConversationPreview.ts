import type { ImConversation } from '~/platform/im'
import { messageTypeOf } from '../messageTypes/messageTypes'
import type { ChatMessage } from '../models/ChatMessage'
import { ChatUser, type TotalUserInfo } from '../models/ChatUser'
import { isNoticeConversation } from '../serviceAccounts'
import { isMyImUserId, myUserId } from '../userIds'
import { noticePreview } from './notices'
import { parseImMessage } from './parseImMessage'

/** A conversation as the list shows it. */
export interface ConversationPreview {
  readonly conversation: ImConversation
  readonly peer: ChatUser | null
  readonly previewText: string
  /** The service has written to the peer in the user's name. */
  readonly systemChat: boolean
}

/** Never fails: what cannot be read leaves its part empty. */
export function buildConversationPreview(conversation: ImConversation): ConversationPreview {
  const last = conversation.lastMessage
  if (!last) return { conversation, peer: null, previewText: '', systemChat: false }
  const message = parseImMessage(last)
  const sentByMe = isMyImUserId(last.senderUserId)
  const { targetId, content } = last
  return {
    conversation,
    peer: peerOf(message.userInfo, myUserId()),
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

function peerOf({ sender, receiver }: TotalUserInfo, myId: number | null): ChatUser | null {
  const people = [sender, receiver].filter((user) => !ChatUser.equal(user, ChatUser.missing))
  return people.find((user) => user.userId !== myId) ?? null
}
