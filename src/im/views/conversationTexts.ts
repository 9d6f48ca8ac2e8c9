import { parseDecimal, repairLoneSurrogates } from '~/core/json'
import type { ConversationPreview } from '../decode/buildConversationPreview'

export function conversationDisplayName({ conversation, peer }: ConversationPreview): string {
  return repairLoneSurrogates(peer?.nickname || conversation.targetId)
}

/** The number of the person to whom a conversation belongs; null when it cannot be told. */
export function conversationPeerUserId(targetId: string, cachedUserId: number): number | null {
  return cachedUserId > 0 ? cachedUserId : parseDecimal(targetId.slice(targetId.lastIndexOf('_') + 1))
}

export const hasUnreadMessages = ({ conversation }: ConversationPreview): boolean =>
  conversation.unreadCount > 0
