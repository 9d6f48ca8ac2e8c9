import type { Json, JsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { asText } from '../messageTypes/jsonTexts'

/** Sent between users: the content is a JSON text, users and business travel in the message's extra. */
export const PRIVATE_OBJECT_NAME = 's:privateChatCustomMessage'
/** Inserted on this device: the content stands as it is, beside its users and business. */
export const COMMON_OBJECT_NAME = 'Common:Msg'

/** What both forms of custom messages hold. */
export interface CustomMessage {
  readonly type: string
  readonly content: Json
  /** The fields of a message that was inserted on this device; null for one that travels. */
  readonly inserted: JsonMap | null
}

export function readCustomMessage({ content }: ImMessage): CustomMessage | null {
  if (content.kind !== 'custom') return null
  const { objectName } = content
  const fields = content.fields as JsonMap
  const { type, context = null } = fields
  if (objectName === PRIVATE_OBJECT_NAME) {
    return { type: asText(type), content: parseText(context), inserted: null }
  }
  if (objectName === COMMON_OBJECT_NAME) return { type: asText(type), content: context, inserted: fields }
  return null
}

function parseText(value: Json): Json {
  if (typeof value !== 'string') return value
  try {
    return JSON.parse(value) as Json
  } catch {
    return value
  }
}
