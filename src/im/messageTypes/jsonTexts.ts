import { isJsonMap, type JsonMap, parseString } from '~/core/json'
import { readOthersJson } from '../decode/othersJson'

/** Any value as a text; "" for null and undefined. */
export const asText = (value: unknown): string =>
  value === null || value === undefined ? '' : parseString(value)

/**
 * The map that a value is, or holds as a JSON text; null when there is none. A text inside a message is its sender's
 * like the message itself, and is read with the same limits.
 */
export function mapIn(value: unknown): JsonMap | null {
  const json = typeof value === 'string' ? readOthersJson(value) : value
  return isJsonMap(json) ? json : null
}

export const firstNonEmptyText = (texts: readonly string[], fallback = ''): string =>
  texts.find((text) => text !== '') ?? fallback

/** The first text with words in a JSON map. */
export const firstTextOf = (map: JsonMap | null): string =>
  map
    ? firstNonEmptyText(
        ['content', 'text', 'body', 'title', 'name', 'desc', 'context'].map((key) => asText(map[key])),
      )
    : ''
