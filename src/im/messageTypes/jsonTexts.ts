import { isJsonMap, type JsonMap, parseJsonMap, parseString } from '~/core/json'

/** Any value as a text; "" for null and undefined. */
export const asText = (value: unknown): string =>
  value === null || value === undefined ? '' : parseString(value)

/** The map that a value is, or holds as a JSON text; null when there is none. */
export const mapIn = (value: unknown): JsonMap | null =>
  isJsonMap(value) ? value : typeof value === 'string' ? parseJsonMap(value) : null

export const firstNonEmptyText = (texts: readonly string[], fallback = ''): string =>
  texts.find((text) => text !== '') ?? fallback

/** The first text with words in a JSON map. */
export const firstTextOf = (map: JsonMap | null): string =>
  map
    ? firstNonEmptyText(
        ['content', 'text', 'body', 'title', 'name', 'desc', 'context'].map((key) => asText(map[key])),
      )
    : ''
