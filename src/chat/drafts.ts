import { KeyValueStore } from '~/core/KeyValueStore'
import { chatDraftKey, conversationDraftOf } from '~/im/conversations/drafts'

/** Keeps what stands in the input; blanks alone are no draft. */
export async function saveChatDraft(targetId: string, input: string): Promise<void> {
  if (!targetId) return
  if (input.trim() === '') await clearChatDraft(targetId)
  else await KeyValueStore.current.write(chatDraftKey(targetId), input)
}

export async function clearChatDraft(targetId: string): Promise<void> {
  if (targetId) await KeyValueStore.current.remove(chatDraftKey(targetId))
}

/** Gives the draft to the input, which has it from then on. */
export function takeChatDraft(targetId: string): string | null {
  const draft = conversationDraftOf(targetId)
  if (draft) void clearChatDraft(targetId)
  return draft
}
