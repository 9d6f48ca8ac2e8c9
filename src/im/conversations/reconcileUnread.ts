import { sleep } from '~/core/signals'
import { log } from '~/platform/log'
import { imManager } from '../connection/IMManager'
import { reportDiagnostic } from '../connection/reportDiagnostic'
import { isHiddenConversation } from '../serviceAccounts'
import type { ConversationListNotifier } from './ConversationListNotifier'

const SHOWN_MS = 200

/**
 * Finds unread messages that count although the list doesn't show their conversation. Conversations that nobody can
 * open are marked as read, the others are fetched into the list. What is still missing then is reported.
 */
export async function reconcileUnread(list: ConversationListNotifier, signal: AbortSignal): Promise<void> {
  const unread = await imManager.getUnreadConversations()
  if (!unread || signal.aborted) return
  const shown = () => new Set(list.state.conversations.map(({ conversation }) => conversation.targetId))
  const before = shown()
  const missing = unread.filter(({ targetId }) => !before.has(targetId))
  if (missing.length === 0) {
    log(`未读对账正常: 红点=${list.state.unreadTotal}, 会话数=${before.size}`)
    return
  }
  await Promise.all(
    missing.map(({ targetId }) =>
      isHiddenConversation(targetId)
        ? imManager.clearUnreadCount(targetId)
        : list.refreshConversation(targetId),
    ),
  )
  await sleep(SHOWN_MS)
  if (signal.aborted) return
  void list.refreshUnreadCount()
  const now = shown()
  const orphans = missing.filter(({ targetId }) => !now.has(targetId))
  if (orphans.length === 0) return
  const names = orphans.map(({ targetId, unreadCount }) => `${targetId || '<空targetId>'}(${unreadCount})`)
  const detail = `红点=${list.state.unreadTotal}, 列表会话数=${now.size}, 有未读会话数=${unread.length}, 无归属会话=${names.join('|')}`
  reportDiagnostic(`orphanUnread:${names.join(',')}`, detail, 'IM_未读红点无归属')
}
