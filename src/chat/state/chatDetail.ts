import { perUser } from '~/core/userScope'
import { ChatDetailNotifier } from './ChatDetailNotifier'

const chats = perUser(() => new Map<string, ChatDetailNotifier>())

/**
 * Gives the chat with somebody, which is opened on first use: `useWatch(chatDetail(targetId), (chat) =>
 * chat.messages)`.
 */
export function chatDetail(targetId: string): ChatDetailNotifier {
  const open = chats()
  let chat = open.get(targetId)
  if (!chat || chat.signal.aborted) {
    chat = new ChatDetailNotifier(targetId)
    open.set(targetId, chat)
    chat.signal.addEventListener('abort', () => open.get(targetId) === chat && open.delete(targetId))
  }
  return chat
}
