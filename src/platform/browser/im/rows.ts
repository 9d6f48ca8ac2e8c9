import type { ImConversationType, ImMessage } from '../../im'

export interface MessageRow extends ImMessage {
  /** The row's number, which the store gives. */
  id?: number
  /** The conversation's key and the negative sent time: unique, and newest first in the index. */
  place: [string, number]
  /** 1 while the service has not said whether it has taken the message. */
  unanswered?: 1
  /** The id of the window that is about to send the message. */
  window?: string
  /** Whether the list of conversations knows nothing of the message. */
  unlisted?: true
}

/** A row for a conversation. Each optional field has an index, which holds only the rows that have the field. */
export interface ConversationRow {
  key: string
  type: ImConversationType
  targetId: string
  unreadCount: number
  top: boolean
  operationTime: number
  /** A copy of the last message, so that a page of conversations is read at once. */
  lastMessage: MessageRow | null
  /** The type and the negative operation time; missing while the conversation is removed from the list. */
  place?: [string, number]
  /** The conversation's type while there are unread messages; otherwise missing. */
  unread?: ImConversationType
  /** The conversation's type while it is muted; otherwise missing. It outlives the removal from the list. */
  blockedType?: ImConversationType
  /**
   * The highest message id at the moment when the user deleted the conversation. Nobody can read its messages up to
   * this id any more; the field goes with the last of them.
   */
  deletedUpTo?: number
  /** The uids of received messages that were deleted last, in case the service delivers them again. */
  deletedUids?: string[]
}

export function conversationKey(type: ImConversationType, targetId: string): string {
  return `${type}:${targetId}`
}

/**
 * The range of places that are older than a time; 0 gives all. Places hold negative times, so that the natural order is
 * newest first.
 */
export function olderThan(key: string, before: number): IDBKeyRange {
  return IDBKeyRange.bound([key, before > 0 ? -before : -Infinity], [key, Infinity], before > 0)
}
