import type { ImMessage } from '~/platform/im'
import { readCustomMessage } from '../decode/customMessage'
import { messageTypeOf } from '../messageTypes/messageTypes'

export function isPreviewableType(type: string): boolean {
  const messageType = messageTypeOf(type)
  return messageType !== null && !messageType.isUnlisted
}

/** Whether the list of conversations can show a message as the last one. */
export function isPreviewableMessage(message: ImMessage): boolean {
  const { kind } = message.content
  if (kind === 'text' || kind === 'voice' || kind === 'image') return true
  return isPreviewableType(readCustomMessage(message)?.type ?? '')
}

export const firstPreviewableMessage = (messages: readonly ImMessage[] | null): ImMessage | null =>
  messages?.find(isPreviewableMessage) ?? null
