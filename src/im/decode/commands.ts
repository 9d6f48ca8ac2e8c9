import { isJsonMap, type Json, type JsonMap, parseJsonMap } from '~/core/json'
import { int, json, type Kind, list, maybe, type RecordOf, record, text } from '~/core/record'
import type { ImMessage } from '~/platform/im'

/** The object name under which the server pushes its commands. */
export const COMMAND_OBJECT_NAME = 'VT:NetCall'

// In a list of texts the service means the word "null" by a null item.
const anyItem: Kind<string> = { ...text(), missing: 'null' }

/** A command of the service: a text template, an event or an animation. */
export const BaseCommandBean = record('BaseCommandBean', {
  msgId: text(),
  msgType: text(),
  targetType: text(),
  data: json(),
  userIds: maybe(list.strict(int())),
  roomIds: maybe(list.strict(int())),
  roomTypes: maybe(list.strict(anyItem)),
})
export type BaseCommandBean = RecordOf<typeof BaseCommandBean>

/** The commands in a command text. Fails when one of them cannot be read. */
export function readCommands(commandText: string): BaseCommandBean[] {
  const value: unknown = JSON.parse(commandText)
  if (Array.isArray(value)) return value.map(BaseCommandBean.read)
  return isJsonMap(value) ? [BaseCommandBean.read(value)] : []
}

/** The commands in a text that may hold none; an empty list when one of them cannot be read. */
export function splitCommandText(commandText: string): BaseCommandBean[] {
  try {
    return readCommands(commandText)
  } catch {
    return []
  }
}

export function commandDataAsMap(command: BaseCommandBean): JsonMap | null {
  return typeof command.data === 'string'
    ? parseJsonMap(command.data)
    : isJsonMap(command.data)
      ? command.data
      : null
}

export function commandDataAsText(command: BaseCommandBean): string | null {
  if (command.data === null) return null
  return typeof command.data === 'string' ? command.data : JSON.stringify(command.data)
}

/** The command text in a "data" value, which may be a text, a map or a list. */
function commandTextOf(value: Json | undefined): string | null {
  if (value === null || value === undefined) return null
  return (typeof value === 'string' ? value.trim() : JSON.stringify(value)) || null
}

/** The command text of a message of the service; null for any other message. */
export function extractNetCallCommand({ content }: ImMessage): string | null {
  if (content.kind === 'custom' && content.objectName === COMMAND_OBJECT_NAME) {
    return commandTextOf(content.fields.data as Json)
  }
  if (content.kind !== 'unknown' || content.objectName !== COMMAND_OBJECT_NAME || !content.rawData)
    return null
  let raw: unknown
  try {
    raw = JSON.parse(content.rawData)
  } catch {
    return commandTextOf(content.rawData)
  }
  return isJsonMap(raw) ? commandTextOf(raw.data) : null
}
