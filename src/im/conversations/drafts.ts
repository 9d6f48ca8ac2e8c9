import { repairLoneSurrogates } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { perUser } from '~/core/userScope'
import type { ImMessageId } from '~/platform/im'
import { eventBus } from '../events/eventBus'
import { myUserId } from '../userIds'

// A draft is what the user has begun to write to somebody. A sent text stays in the draft too, on the device alone,
// until its message is in the store: the app may end at any moment.

export const chatDraftKey = (targetId: string): string => `Private-${myUserId() ?? 0}-${targetId}`

/** The key of the messages whose texts were sent out of the draft. */
const sentIdsKey = (targetId: string): string => `Sent-${chatDraftKey(targetId)}`

interface OnItsWay {
  /** The text in the input now. */
  written: string
  /** The sent texts, by their messages' ids. */
  readonly sent: Map<string, string>
}

/** The chats with sent texts whose messages may not be in the store yet, and those that were deleted. */
const onTheirWay = perUser((signal) => {
  // A message can be sent although the store has refused it. Its text leaves the draft too.
  eventBus.subscribe(
    'messageChanged',
    ({ target, change }) => {
      if (change.sentStatus === 'sent') dropSentText(target)
    },
    { signal },
  )
  return new Map<string, OnItsWay>()
})

export function conversationDraftOf(targetId: string): string | null {
  const draft =
    targetId &&
    (onTheirWay().get(targetId)?.written ?? KeyValueStore.current.readString(chatDraftKey(targetId)))
  return draft ? repairLoneSurrogates(draft) : null
}

/**
 * The ids of the messages with which the beginning of the draft was sent before the app ended. The store may or may not
 * have each of them.
 */
export function sentIdsOfDraft(targetId: string): string[] {
  const ids = onTheirWay().has(targetId) ? null : KeyValueStore.current.read(sentIdsKey(targetId))
  return Array.isArray(ids) ? ids.map(String) : []
}

/** Keeps the text in the input as the draft, with the sent texts before it. Blanks alone are no draft. */
export async function saveChatDraft(targetId: string, input: string): Promise<void> {
  if (!targetId) return
  const chat = onTheirWay().get(targetId)
  if (chat) chat.written = input
  const texts = [...(chat?.sent.values() ?? []), input].filter((text) => text.trim() !== '')
  const sentIds = [...(chat?.sent.keys() ?? [])]
  await Promise.all([keep(sentIdsKey(targetId), sentIds), keep(chatDraftKey(targetId), texts.join('\n'))])
}

const keep = (key: string, value: string | string[]): Promise<void> =>
  value.length > 0 ? KeyValueStore.current.write(key, value) : KeyValueStore.current.remove(key)

/** Keeps a text that was just sent in the draft, until `dropSentText` is called or its message has been sent. */
export function keepSentText({ targetId, uid }: ImMessageId, text: string): Promise<void> {
  const written = conversationDraftOf(targetId) ?? ''
  const chat = onTheirWay().get(targetId) ?? { written, sent: new Map() }
  onTheirWay().set(targetId, chat)
  chat.sent.set(uid, text)
  return saveChatDraft(targetId, written)
}

/** Removes a sent text from the draft, once its message is in the store or has been sent. */
export function dropSentText({ targetId, uid }: ImMessageId): void {
  const chat = onTheirWay().get(targetId)
  if (!chat?.sent.delete(uid)) return
  void saveChatDraft(targetId, chat.written)
  if (chat.sent.size === 0) onTheirWay().delete(targetId)
}

/** Removes the draft of a deleted chat, and the sent texts in it. */
export function removeDraft(targetId: string): Promise<void> {
  forgetDraft(targetId)
  return saveChatDraft(targetId, '')
}

/** Forgets a draft that another window has removed from the store: each window has a copy of the store in memory. */
export function forgetDraft(targetId: string): void {
  onTheirWay().set(targetId, { written: '', sent: new Map() })
}
