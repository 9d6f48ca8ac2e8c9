import { sleep } from '~/core/signals'
import type { ChatMessage } from './models/ChatMessage'
import type { ChatUser } from './models/ChatUser'
import { isNoticeConversation } from './serviceAccounts'
import { userCache } from './UserCacheManager'

const PATIENCE_MS = 2000

/** The person whom a notice of a new message names. The service has a moment to describe them. */
export async function senderOf({ sdkMessage, userInfo }: ChatMessage): Promise<ChatUser> {
  const { targetId } = sdkMessage
  if (isNoticeConversation(targetId)) return userInfo.sender
  const cache = userCache()
  await Promise.race([cache.fetchChatUserInfo(targetId), sleep(PATIENCE_MS)])
  return cache.describe(targetId, userInfo.sender)
}
