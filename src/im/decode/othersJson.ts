import type { Json } from '~/core/json'

/** No app writes a longer text into a message, nor a deeper object. */
const LONGEST_TEXT = 8000
const DEEPEST = 20

export const limitText = (text: string): string =>
  text.length > LONGEST_TEXT ? text.slice(0, LONGEST_TEXT) : text

/**
 * What somebody else has sent, in a size that the app can read and show without a pause: JSON as it is, or in
 * a text. A text that holds none stays a text.
 */
export function readOthersJson(value: Json | undefined): Json {
  if (typeof value !== 'string' || value === '') return limit(value ?? null)
  try {
    const json = JSON.parse(value) as Json
    return value.length > LONGEST_TEXT ? limit(json) : json
  } catch {
    return limitText(value)
  }
}

function limit(json: Json, depth = 0): Json {
  if (typeof json === 'string') return limitText(json)
  if (typeof json !== 'object' || json === null) return json
  if (depth === DEEPEST) return null
  if (Array.isArray(json)) return json.map((item) => limit(item, depth + 1))
  return Object.fromEntries(Object.entries(json).map(([key, value]) => [key, limit(value, depth + 1)]))
}
