import { openChat } from '~/chat/public'
import type { ConversationListState } from '~/im/conversations/ConversationListNotifier'
import { timeOf } from '~/im/conversations/ConversationRows'
import type { ConversationPreview } from '~/im/decode/buildConversationPreview'
import { isAiRobotUserId } from '~/im/userIds'
import { conversationDisplayName } from '~/im/views/conversationTexts'

/** The user's chats with companions, the newest first. */
export const aiConversationsOf = ({ conversations }: ConversationListState): ConversationPreview[] =>
  conversations
    .filter(({ conversation }) => isAiRobotUserId(conversation.targetId))
    .sort((a, b) => timeOf(b) - timeOf(a))

export const openFriendChat = (friend: ConversationPreview): void =>
  void openChat(friend.conversation.targetId, { nickname: conversationDisplayName(friend) })
