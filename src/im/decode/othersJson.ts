import type { Json } from '~/core/json'
import { withoutTricks } from '~/core/withoutTricks'
import { isOnOwnHost } from '~/net/cdn'
import type { ImContent } from '~/platform/im'

/** No app writes a longer text into a message, nor a deeper object. Ten times as much makes a phone stand still. */
const LONGEST_TEXT = 3000
const DEEPEST = 20

const limitText = (text: string): string =>
  withoutTricks(text.length > LONGEST_TEXT ? text.slice(0, LONGEST_TEXT) : text)

/**
 * JSON that somebody else has sent, as it is or in a text, so that the app can use it without a second look: long
 * texts are cut, and what lies too deep or on a foreign host is left out. A text that holds no JSON stays a text.
 */
export function readOthersJson(value: Json | undefined): Json {
  if (typeof value !== 'string' || value === '') return harmless(value ?? null)
  let json: Json
  try {
    json = JSON.parse(value) as Json
  } catch {
    return limitText(value)
  }
  return harmless(json)
}

/** The same for texts, pictures and voices. A text may well be a foreign address: it is only shown. */
export function readOthersContent(content: ImContent): ImContent {
  if (content.kind === 'text') return { ...content, text: limitText(content.text) }
  return harmless(content as Json) as ImContent
}

function harmless(json: Json, depth = 0): Json {
  if (typeof json === 'string') return isOnOwnHost(json) ? limitText(json) : ''
  if (typeof json !== 'object' || json === null) return json
  if (depth === DEEPEST) return null
  // Nearly always it stays as it is, and nothing has to be made anew.
  let result = json as Record<string, Json>
  for (const [key, value] of Object.entries(json)) {
    const kept = harmless(value, depth + 1)
    if (kept === value) continue
    if (result === json) result = (Array.isArray(json) ? [...json] : { ...json }) as Record<string, Json>
    result[key] = kept
  }
  return result
}
