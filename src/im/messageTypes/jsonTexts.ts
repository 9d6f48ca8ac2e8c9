import { isJsonMap, type JsonMap, parseJsonMap, parseString } from '~/core/json'

/** Any value as a text; nothing for none. */
export const asText = (value: unknown): string =>
  value === null || value === undefined ? '' : parseString(value)

/** The map in a value that is one, or in a text that holds one. */
export const mapIn = (value: unknown): JsonMap | null =>
  isJsonMap(value) ? value : typeof value === 'string' ? parseJsonMap(value) : null

export const firstNonEmptyText = (texts: readonly string[], fallback = ''): string =>
  texts.find((text) => text !== '') ?? fallback

/** The first text that a free JSON map says something with. */
export const firstTextOf = (map: JsonMap | null): string =>
  map
    ? firstNonEmptyText(
        ['content', 'text', 'body', 'title', 'name', 'desc', 'context'].map((key) => asText(map[key])),
      )
    : ''
