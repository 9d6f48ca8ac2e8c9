import { repairLoneSurrogates } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { perUser } from '~/core/userScope'
import type { ImMessageId } from '~/platform/im'
import { eventBus } from '../events/eventBus'
import { myUserId } from '../userIds'

// What the user has begun to write to somebody. A sent text stays the draft too, on the device alone, until its
// message is in the store: the app may end at any moment.

export const chatDraftKey = (targetId: string): string => `Private-${myUserId() ?? 0}-${targetId}`

/** Where the id of the message stands whose text is the last that was sent of the draft. */
const sentIdKey = (targetId: string): string => `Sent-${chatDraftKey(targetId)}`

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

/** The message that the draft was sent with before the app ended. The store may have it, or not. */
export const sentIdOfDraft = (targetId: string): string | null =>
  onTheirWay().has(targetId) ? null : KeyValueStore.current.readString(sentIdKey(targetId))

/** Keeps what stands in the input; blanks alone are no draft. */
export async function saveChatDraft(targetId: string, input: string): Promise<void> {
  if (!targetId) return
  const chat = onTheirWay().get(targetId)
  if (chat) chat.written = input
  const texts = [...(chat?.sent.values() ?? []), input].filter((text) => text.trim() !== '')
  const sentId = [...(chat?.sent.keys() ?? [])].at(-1)
  await Promise.all([keep(sentIdKey(targetId), sentId), keep(chatDraftKey(targetId), texts.join('\n'))])
}

const keep = (key: string, value = ''): Promise<void> =>
  value ? KeyValueStore.current.write(key, value) : KeyValueStore.current.remove(key)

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
