import type { ImContent, ImMessage } from './im'

/** A message with every field set; what is not given is empty. */
export function imMessage(
  given: Partial<Omit<ImMessage, 'content'>> & { targetId: string; content: ImContent | string },
): ImMessage {
  return {
    id: 0,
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

/** Whether a message raises the unread count when it is stored. */
export function raisesUnread(message: ImMessage, countedTypes: ReadonlyMap<string, boolean>): boolean {
  const { content, direction, receivedStatus } = message
  if (direction === 'send' || receivedStatus !== 'unread') return false
  if (content.kind === 'custom') return countedTypes.get(content.objectName) !== false
  return content.kind !== 'command' && content.kind !== 'unknown'
}
