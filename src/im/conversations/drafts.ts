import { repairLoneSurrogates } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { myUserId } from '../userIds'

// What the user has begun to write to somebody.

export const chatDraftKey = (targetId: string): string => `Private-${myUserId() ?? 0}-${targetId}`

export function conversationDraftOf(targetId: string): string | null {
  const draft = targetId && KeyValueStore.current.readString(chatDraftKey(targetId))
  return draft ? repairLoneSurrogates(draft) : null
}

/** Keeps what stands in the input; blanks alone are no draft. */
export async function saveChatDraft(targetId: string, input: string): Promise<void> {
  if (!targetId) return
  if (input.trim() === '') await KeyValueStore.current.remove(chatDraftKey(targetId))
  else await KeyValueStore.current.write(chatDraftKey(targetId), input)
}
