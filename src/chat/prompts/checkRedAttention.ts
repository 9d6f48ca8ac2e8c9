import { isFemaleGender } from '~/core/gender'
import { KeyValueStore, readStoredSex } from '~/core/KeyValueStore'
import { serviceNow } from '~/core/serviceClock'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { myUserId } from '~/im/userIds'
import type { Chat } from '../state/Chat'

const DAY_MS = 86_400_000

/** Shows the guide to the first income, once a user, when one of the messages earns something. */
export function checkRedAttention(chat: Chat, messages: readonly ChatMessage[]): void {
  const store = KeyValueStore.current
  if (!chat.isWatched || !store.isOpen || !isFemaleGender(readStoredSex())) return
  const key = `SHOW_RED_ATTENTION-${myUserId() ?? 0}`
  if (store.readBool(key) || !messages.some(earnsIncome)) return
  void store.write(key, true)
  chat.effects.push({ kind: 'showRedAttention' })
}

/** Whether a message earns something: it was answered within a day, or still can be. */
function earnsIncome({ business, replyDelayMs, sdkMessage }: ChatMessage): boolean {
  if (business.presentCash === '' || business.freeChatUp || replyDelayMs > DAY_MS) return false
  const sentTime = sdkMessage.sentTime
  return replyDelayMs !== 0 || sentTime === 0 || serviceNow() - sentTime <= DAY_MS
}
