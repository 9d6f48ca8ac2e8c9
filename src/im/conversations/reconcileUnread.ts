import { log } from '~/core/log'
import { imManager } from '../connection/IMManager'
import { reportDiagnostic } from '../connection/reportDiagnostic'
import type { ConversationListNotifier } from './ConversationListNotifier'
import { isHiddenConversation } from './conversationRows'

/**
 * Unread messages of conversations that the list does not show would stay in the badge for ever: those that
 * nobody can open are cleared, the others are fetched into the list.
 */
export async function reconcileUnread(list: ConversationListNotifier, signal: AbortSignal): Promise<void> {
  const unread = await imManager.getUnreadConversations()
  if (!unread || signal.aborted) return
  const shown = new Set(list.state.conversations.map(({ conversation }) => conversation.targetId))
  const orphans = unread.filter(({ targetId }) => !shown.has(targetId))
  if (orphans.length === 0) {
    log(`未读对账正常: 红点=${list.state.unreadTotal}, 会话数=${shown.size}`)
    return
  }
  const names = orphans.map(({ targetId, unreadCount }) => `${targetId || '<空targetId>'}(${unreadCount})`)
  const detail = `红点=${list.state.unreadTotal}, 列表会话数=${shown.size}, 有未读会话数=${unread.length}, 无归属会话=${names.join('|')}`
  reportDiagnostic(`orphanUnread:${names.join(',')}`, detail, 'IM_未读红点无归属')
  for (const { targetId } of orphans) {
    if (isHiddenConversation(targetId)) await imManager.clearUnreadCount(targetId)
    else await list.refreshConversation(targetId)
  }
  if (!signal.aborted) await list.refreshUnreadCount()
}
