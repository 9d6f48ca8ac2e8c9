import { dayText } from '~/core/calendar'
import { KeyValueStore } from '~/core/KeyValueStore'
import { serviceNow } from '~/core/serviceClock'
import { isAbort, sleep } from '~/core/signals'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { isNoticeConversation } from '../serviceAccounts'
import { isAiRobotUserId } from '../userIds'
import type { ConversationListNotifier } from './ConversationListNotifier'
import { timeOf } from './ConversationRows'
import { conversationDraftOf } from './drafts'

const WAIT_MS = 10_000
const SILENT_MS = 7 * 24 * 60 * 60 * 1000

/** The local date as "2026.01.31". */
const todayDateText = (now = new Date()): string => dayText(now).replaceAll('-', '.')

/** Whether a chat has been silent for a week and holds nothing of interest: no unread message, no draft, no pin. */
function isInvalid(row: ConversationPreview, now: number): boolean {
  const { targetId, top, unreadCount } = row.conversation
  const time = timeOf(row)
  return (
    time > 0 &&
    now - time >= SILENT_MS &&
    !isNoticeConversation(targetId) &&
    !isAiRobotUserId(targetId) &&
    !top &&
    unreadCount === 0 &&
    !conversationDraftOf(targetId)
  )
}

/**
 * Removes silent chats from the list, once a day and a while after the list has loaded. Their messages stay on the
 * device.
 */
export async function removeInvalidConversations(
  list: ConversationListNotifier,
  signal: AbortSignal,
): Promise<void> {
  try {
    await sleep(WAIT_MS, signal)
    const store = KeyValueStore.current
    const today = todayDateText()
    if (store.readString('RemoveInvalid') === today) return
    await store.write('RemoveInvalid', today)
    const rows = list.state.conversations.filter((row) => isInvalid(row, serviceNow()))
    if (rows.length === 0) return
    log(`清理无效会话：待删除 ${rows.length} 条`)
    let removed = 0
    for (const { conversation } of rows) {
      if (await list.deleteConversation(conversation.targetId, { keepHistory: true })) removed++
      signal.throwIfAborted()
    }
    if (removed > 0) showToast('已为您清理无效消息')
  } catch (error) {
    if (!isAbort(error)) log.error('清理无效会话异常: ', error)
  }
}
