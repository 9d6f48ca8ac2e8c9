import { userScope } from '~/core/userScope'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { conversationList } from '../conversations/ConversationListNotifier'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { isNoticeConversation } from '../serviceAccounts'
import { conversationDisplayName } from './conversationTexts'

/** Lets the user pin, mute or delete a conversation. Conversations of notice accounts stay as they are. */
export async function showConversationActions(preview: ConversationPreview): Promise<void> {
  const { targetId, top } = preview.conversation
  if (isNoticeConversation(targetId)) return
  const { signal } = userScope
  const list = conversationList()
  const muted = list.state.doNotDisturbIds.includes(targetId)
  await showActionSheet(
    [
      { text: top ? '取消置顶' : '置顶', action: () => told(list.setTop(targetId, !top), signal) },
      {
        text: muted ? '取消免打扰' : '免打扰',
        action: () => told(list.setDoNotDisturb(targetId, !muted), signal),
      },
      { text: '删除本条消息', highlighted: true, action: () => deleteConversation(preview, signal) },
    ],
    { showCancel: true, signal },
  )
}

async function deleteConversation(preview: ConversationPreview, signal: AbortSignal): Promise<void> {
  const sure = await showConfirmDialog(
    `将删除与“${conversationDisplayName(preview)}”的会话和全部聊天记录，且无法恢复。`,
    { title: '删除会话', confirmText: '删除', signal },
  )
  if (sure) await told(conversationList().deleteConversation(preview.conversation.targetId), signal)
}

/** Waits for a change and tells the user when it has failed. */
async function told(change: Promise<boolean>, signal: AbortSignal): Promise<void> {
  if (!(await change) && !signal.aborted) showToast('操作失败，请稍后重试')
}
