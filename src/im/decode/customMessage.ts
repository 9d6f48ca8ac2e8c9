import type { Json, JsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { asText } from '../messageTypes/jsonTexts'
import { readOthersJson } from './othersJson'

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
