import { repairLoneSurrogates } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { perUser } from '~/core/userScope'
import type { ImMessageId } from '~/platform/im'
import { eventBus } from '../events/eventBus'
import { myUserId } from '../userIds'

// What the user has begun to write to somebody. A text that he has sent belongs to it too, on the device alone, until
// its message is in the store: the app may end at any moment.

export const chatDraftKey = (targetId: string): string => `Private-${myUserId() ?? 0}-${targetId}`

interface OnItsWay {
  /** What stands in the input meanwhile. */
  written: string
  /** Texts that were sent, by their messages' ids. */
  readonly sent: Map<string, string>
}

/** The chats with texts that may not be in the store of messages. */
const onTheirWay = perUser((signal) => {
  // The store may have refused a text that was sent all the same.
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

/** Keeps what stands in the input; blanks alone are no draft. */
export async function saveChatDraft(targetId: string, input: string): Promise<void> {
  if (!targetId) return
  const chat = onTheirWay().get(targetId)
  if (chat) chat.written = input
  const texts = [...(chat?.sent.values() ?? []), input].filter((text) => text.trim() !== '')
  if (texts.length === 0) await KeyValueStore.current.remove(chatDraftKey(targetId))
  else await KeyValueStore.current.write(chatDraftKey(targetId), texts.join('\n'))
}

/** Keeps a text that leaves the input until `dropSentText`, or until it has been sent. */
export function keepSentText({ targetId, uid }: ImMessageId, text: string): Promise<void> {
  const written = conversationDraftOf(targetId) ?? ''
  const chat = onTheirWay().get(targetId) ?? { written, sent: new Map() }
  onTheirWay().set(targetId, chat)
  chat.sent.set(uid, text)
  return saveChatDraft(targetId, written)
}

/** The message is in the store, or with the peer. */
export function dropSentText({ targetId, uid }: ImMessageId): void {
  const chat = onTheirWay().get(targetId)
  if (!chat?.sent.delete(uid)) return
  void saveChatDraft(targetId, chat.written)
  if (chat.sent.size === 0) onTheirWay().delete(targetId)
}
