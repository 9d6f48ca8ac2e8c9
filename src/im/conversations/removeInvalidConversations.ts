import { dayText } from '~/core/calendar'
import { KeyValueStore } from '~/core/KeyValueStore'
import { knowsServiceTime, serviceNow } from '~/core/serviceClock'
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
/** The number of conversations that are removed in one go; more would hold up other work. */
const AT_ONCE = 100

/** The local date as "2026.01.31". */
const todayDateText = (now = new Date()): string => dayText(now).replaceAll('-', '.')

/** Whether a chat has been silent since a time, with neither an unread message nor a pin. */
function isInvalid(row: ConversationPreview, since: number): boolean {
  const { targetId, top, unreadCount } = row.conversation
  const time = timeOf(row)
  return (
    time > 0 &&
    time <= since &&
    !isNoticeConversation(targetId) &&
    !isAiRobotUserId(targetId) &&
    !top &&
    unreadCount === 0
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
    // By a clock that is days ahead, chats of yesterday would be silent.
    if (!knowsServiceTime()) return
    const store = KeyValueStore.current
    const today = todayDateText()
    if (store.readString('RemoveInvalid') === today) return
    await store.write('RemoveInvalid', today)
    const since = serviceNow() - SILENT_MS
    const rows = list.state.conversations.filter((row) => isInvalid(row, since))
    if (rows.length === 0) return
    log(`清理无效会话：待删除 ${rows.length} 条`)
    let removed = 0
    for (let start = 0; start < rows.length; start += AT_ONCE) {
      const targetIds = rows.slice(start, start + AT_ONCE).map(({ conversation }) => conversation.targetId)
      const withoutDraft = targetIds.filter((targetId) => !conversationDraftOf(targetId))
      removed += await list.removeSilent(withoutDraft, since)
      signal.throwIfAborted()
    }
    if (removed > 0) showToast('已为您清理无效消息')
  } catch (error) {
    if (!isAbort(error)) log.error('清理无效会话异常: ', error)
  }
}
