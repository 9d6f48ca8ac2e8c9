import { sleep } from '~/core/signals'
import type { ChatMessage } from './models/ChatMessage'
import type { ChatUser } from './models/ChatUser'
import { isNoticeConversation } from './serviceAccounts'
import { userCache } from './UserCacheManager'

const PATIENCE_MS = 2000

/** Whom a notice of a new message names: who the service says it is, or what the message says while that is silent. */
export async function senderOf({ sdkMessage, userInfo }: ChatMessage): Promise<ChatUser> {
  const { targetId } = sdkMessage
  if (isNoticeConversation(targetId)) return userInfo.sender
  const answer = await Promise.race([userCache().fetchChatUserInfo(targetId), sleep(PATIENCE_MS)])
  return answer?.nickname ? answer : userInfo.sender
}
