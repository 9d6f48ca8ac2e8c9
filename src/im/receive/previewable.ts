import type { ImMessage } from '~/platform/im'
import { parseCommonMessage, parsePrivateCustomMessage } from '../decode/customMessages'

const previewableTypes = new Set([
  'Text',
  'Pic',
  'Audio',
  'Gift',
  'Expression_Animation',
  'RedPacketRainInvite',
  'PhoneRecord',
  'RedPacket',
  'MessageInvite',
  'FamilyInvite',
  'Welcome',
  'JoinFamily',
  'Dynamic',
  'Expression_Image',
])

export const isPreviewableType = (type: string): boolean => previewableTypes.has(type)

/** Whether a message can stand for its conversation in the list. */
export function isPreviewableMessage(message: ImMessage): boolean {
  const { kind } = message.content
  if (kind === 'text' || kind === 'voice' || kind === 'image') return true
  const type = (parsePrivateCustomMessage(message) ?? parseCommonMessage(message))?.type
  return type !== undefined && isPreviewableType(type)
}

export const firstPreviewableMessage = (messages: readonly ImMessage[] | null): ImMessage | null =>
  messages?.find(isPreviewableMessage) ?? null
