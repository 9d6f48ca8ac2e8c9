import { sleep } from '~/core/signals'
import type { ChatMessage } from './models/ChatMessage'
import type { ChatUser } from './models/ChatUser'
import { isNoticeConversation } from './serviceAccounts'
import { userCache } from './UserCacheManager'

const PATIENCE_MS = 2000

/**
 * The person whom a notice of a new message names: as the service describes them, or as the message does while the
 * service doesn't answer.
 */
export async function senderOf({ sdkMessage, userInfo }: ChatMessage): Promise<ChatUser> {
  const { targetId } = sdkMessage
  if (isNoticeConversation(targetId)) return userInfo.sender
  const answer = await Promise.race([userCache().fetchChatUserInfo(targetId), sleep(PATIENCE_MS)])
  return answer?.nickname ? answer : userInfo.sender
}
