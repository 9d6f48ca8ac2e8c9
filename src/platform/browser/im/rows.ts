import type { ImConversationType, ImMessage } from '../../im'

export interface MessageRow extends ImMessage {
  /** The store counts it up. */
  id?: number
  /** Conversation key and negative sent time: unique, and newest first in the index. */
  place: [string, number]
  /** On its way: the service has not said yet whether it has taken the message. */
  unanswered?: 1
  /** The id of the window that is about to send it. */
  window?: string
}

/** Each optional field has an index, which holds only the rows that have the field. */
export interface ConversationRow {
  key: string
  type: ImConversationType
  targetId: string
  unreadCount: number
  top: boolean
  operationTime: number
  /** A copy: a page of conversations is then read at once. */
  lastMessage: MessageRow | null
  /** Type and negative operation time; absent while the conversation is removed from the list. */
  place?: [string, number]
  /** The type, while there are unread messages. */
  unread?: ImConversationType
  /** The type, while its notifications are blocked. It outlives the removal from the list. */
  blockedType?: ImConversationType
}

export function conversationKey(type: ImConversationType, targetId: string): string {
  return `${type}:${targetId}`
}
