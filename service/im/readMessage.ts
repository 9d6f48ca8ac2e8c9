import { PRIVATE_OBJECT_NAME } from '~/im/decode/customMessage'
import { messageTypeOf } from '~/im/messageTypes/messageTypes'
import { isObject, type OutgoingMessage } from '~/platform/browser/im/protocol'
import type { ImContent, ImMessage } from '~/platform/im'

/**
 * Whether users may send messages of this type; a user who sends one of the service's own types wants to pass for the
 * service.
 */
function isForUsers(type: string): boolean {
  const messageType = messageTypeOf(type)
  return messageType !== null && !messageType.isOfficial
}

/** Reads a message that a window wants to send; null for anything else. */
export function readMessage(value: unknown): OutgoingMessage | null {
  if (!isObject(value) || value.conversationType !== 'private') return null
  const { uid, targetId } = value
  const content = readContent(value.content)
  if (!isText(uid) || !uid || uid.length > 64 || !isText(targetId) || !content) return null
  return {
    uid,
    conversationType: 'private',
    targetId,
    content,
    extra: textOr(value.extra),
    push: readPush(value.push),
  }
}

function readContent(value: unknown): ImContent | null {
  if (!isObject(value)) return null
  switch (value.kind) {
    case 'text':
      return isText(value.text) ? { kind: 'text', text: value.text } : null
    case 'image':
      if (!value.remoteUrl || !isText(value.remoteUrl)) return null
      return { kind: 'image', localPath: '', remoteUrl: value.remoteUrl, thumbnail: textOr(value.thumbnail) }
    case 'voice':
      if (!value.remoteUrl || !isText(value.remoteUrl) || typeof value.duration !== 'number') return null
      return { kind: 'voice', localPath: '', remoteUrl: value.remoteUrl, duration: value.duration }
    case 'custom':
      if (value.objectName !== PRIVATE_OBJECT_NAME || !isObject(value.fields)) return null
      return readCustom(value.fields)
    default:
      return null
  }
}

function readCustom({ type, context }: Record<string, unknown>): ImContent | null {
  if (!isText(type) || !isForUsers(type) || !isText(context)) return null
  return { kind: 'custom', objectName: PRIVATE_OBJECT_NAME, fields: { type, context } }
}

function readPush(value: unknown): ImMessage['push'] {
  if (!isObject(value)) return null
  return { title: textOr(value.title), content: textOr(value.content), data: textOr(value.data) }
}

/** The longest text in a message. Nobody writes more, and a receiver's phone would have to read it. */
const LONGEST_TEXT = 32_000

const isText = (value: unknown): value is string => typeof value === 'string' && value.length <= LONGEST_TEXT
const textOr = (value: unknown) => (isText(value) ? value : '')
