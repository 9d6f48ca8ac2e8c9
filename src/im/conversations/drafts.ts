import { repairLoneSurrogates } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { myUserId } from '../userIds'

/** Where the chat page keeps what the user has begun to write to somebody. */
export const chatDraftKey = (targetId: string): string => `Private-${myUserId() ?? 0}-${targetId}`

export function conversationDraftOf(targetId: string): string | null {
  const draft = targetId && KeyValueStore.current.readString(chatDraftKey(targetId))
  return draft ? repairLoneSurrogates(draft) : null
}
