import { isJsonMap, type JsonMap, parseJsonMap, parseString } from '~/core/json'

/** Any value as a text; nothing for none. */
export const asText = (value: unknown): string =>
  value === null || value === undefined ? '' : parseString(value)

/** Any value as its JSON text, a text as it is; nothing for none. */
export const asJsonText = (value: unknown): string =>
  value === null || value === undefined ? '' : typeof value === 'string' ? value : JSON.stringify(value)

/** The map in a value that is one, or a text that holds one; else an empty map. */
export const coerceJsonMap = (value: unknown): JsonMap =>
  isJsonMap(value) ? value : (typeof value === 'string' && parseJsonMap(value)) || {}

export const firstNonEmptyText = (texts: readonly string[], fallback = ''): string =>
  texts.find((text) => text !== '') ?? fallback

/** The first text that a free JSON map says something with. */
export const firstTextOf = (map: JsonMap | null): string =>
  map
    ? firstNonEmptyText(
        ['content', 'text', 'body', 'title', 'name', 'desc', 'context'].map((key) => asText(map[key])),
      )
    : ''
