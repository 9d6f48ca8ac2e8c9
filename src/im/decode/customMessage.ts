import type { Json, JsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { asText } from '../messageTypes/jsonTexts'
import { readOthersJson } from './othersJson'

/**
 * The name of messages that users send each other: the content is a JSON text, users and business travel in the
 * message's extra.
 */
export const PRIVATE_OBJECT_NAME = 's:privateChatCustomMessage'
/**
 * The name of messages that were inserted on this device: they hold the content, its users and its business side by
 * side.
 */
export const COMMON_OBJECT_NAME = 'Common:Msg'

/** The parts of a custom message, whichever of the two forms it has. */
export interface CustomMessage {
  readonly type: string
  readonly content: Json
  /** All fields of a message that was inserted on this device; null for a message that was sent. */
  readonly inserted: JsonMap | null
}

export function readCustomMessage({ content }: ImMessage): CustomMessage | null {
  if (content.kind !== 'custom') return null
  if (content.objectName === PRIVATE_OBJECT_NAME) {
    const { type, context } = content.fields as JsonMap
    return { type: typeof type === 'string' ? type : '', content: readOthersJson(context), inserted: null }
  }
  if (content.objectName === COMMON_OBJECT_NAME) {
    const fields = readOthersJson(content.fields as JsonMap) as JsonMap
    return { type: asText(fields.type), content: fields.context ?? null, inserted: fields }
  }
  return null
}
