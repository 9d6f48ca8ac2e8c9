import type { ImContent, ImMessage, ImMessageChange } from './im'

/** Makes a message with every field set; those that are not given are empty. */
export function imMessage(
  given: Partial<Omit<ImMessage, 'content'>> & { targetId: string; content: ImContent | string },
): ImMessage {
  return {
    uid: '',
    conversationType: 'private',
    channelId: '',
    senderUserId: '',
    direction: 'send',
    sentStatus: 'sending',
    receivedStatus: 'unread',
    sentTime: 0,
    receivedTime: 0,
    offline: false,
    extra: '',
    localExtra: '',
    push: null,
    ...given,
    content: typeof given.content === 'string' ? { kind: 'text', text: given.content } : given.content,
  }
}

/** Applies a change to a message. A sent message stays sent, since the peer has it. */
export function withChange<M extends ImMessage>(message: M, change: ImMessageChange): M {
  const { localExtra, ...fields } = change
  return {
    ...message,
    ...fields,
    sentStatus: message.sentStatus === 'sent' ? 'sent' : (fields.sentStatus ?? message.sentStatus),
    localExtra: localExtra ? mergedJson(message.localExtra, localExtra) : message.localExtra,
  }
}

function mergedJson(text: string, entries: Record<string, unknown>): string {
  let before: object
  try {
    before = JSON.parse(text || '{}')
  } catch {
    before = {}
  }
  const all = Object.entries({ ...before, ...entries }).filter(([, value]) => value !== null)
  return all.length > 0 ? JSON.stringify(Object.fromEntries(all)) : ''
}

/** Whether a message raises the unread count when it is stored. */
export function raisesUnread(message: ImMessage, countedTypes: ReadonlyMap<string, boolean>): boolean {
  const { content, direction, receivedStatus } = message
  if (direction === 'send' || receivedStatus !== 'unread') return false
  if (content.kind === 'custom') return countedTypes.get(content.objectName) !== false
  return content.kind !== 'command' && content.kind !== 'unknown'
}
