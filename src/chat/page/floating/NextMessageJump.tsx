import { switchChat } from '~/chat/public'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import type { ConversationPreview } from '~/im/decode/buildConversationPreview'
import { openSystemMessageList } from '~/im/public'
import { isNoticeConversation } from '~/im/serviceAccounts'
import { conversationDisplayName, hasUnreadMessages } from '~/im/views/conversationTexts'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'

/** A button that leads to the next conversation with unread messages; draws nothing when there is none. */
export function NextMessageJump({ targetId }: { targetId: string }) {
  const next = useWatch(conversationList, ({ conversations }) => nextUnread(conversations, targetId))
  if (!next) return null
  return (
    <button type="button" aria-label="下一条未读消息" style={{ marginRight: 0 }} onClick={() => jumpTo(next)}>
      <Asset name="assets/images/message/icon_next_msg_chat.png" width={86} height={28} />
    </button>
  )
}

/**
 * The next conversation with unread messages. The open chat is left out: its new messages count as unread for a moment.
 */
export const nextUnread = (conversations: readonly ConversationPreview[], openId: string) =>
  conversations.find((row) => hasUnreadMessages(row) && !['', openId].includes(row.conversation.targetId))

function jumpTo(row: ConversationPreview): void {
  const { targetId } = row.conversation
  if (isNoticeConversation(targetId)) void openSystemMessageList(targetId)
  else switchChat(targetId, conversationDisplayName(row))
}
