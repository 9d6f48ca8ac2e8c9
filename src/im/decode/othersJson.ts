import type { Json } from '~/core/json'
import { withoutTricks } from '~/core/withoutTricks'
import { isOnOwnHost } from '~/net/cdn'
import type { ImContent } from '~/platform/im'

/**
 * The limits of what others may send. No app writes a longer text into a message, nor a deeper object; ten times as
 * much makes a phone stand still.
 */
const LONGEST_TEXT = 3000
const DEEPEST = 20

const limitText = (text: string): string =>
  withoutTricks(text.length > LONGEST_TEXT ? text.slice(0, LONGEST_TEXT) : text)

/**
 * Makes JSON that somebody else has sent safe to use; it may also come as a text. Long texts are cut, and values that
 * lie too deep or on a foreign host are left out. A text that holds no JSON stays a text.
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

/**
 * Makes a text, a picture or a voice that somebody else has sent safe to use. A text may be a foreign address: it is
 * only shown.
 */
export function readOthersContent(content: ImContent): ImContent {
  if (content.kind === 'text') return { ...content, text: limitText(content.text) }
  return harmless(content as Json) as ImContent
}

function harmless(json: Json, depth = 0): Json {
  if (typeof json === 'string') {
    // Removed marks could have hidden an address.
    const text = limitText(json)
    return isOnOwnHost(text) ? text : ''
  }
  if (typeof json !== 'object' || json === null) return json
  if (depth === DEEPEST) return null
  // The map is copied only when something in it has to change, which is rare.
  let result = json as Record<string, Json>
  for (const [key, value] of Object.entries(json)) {
    const kept = harmless(value, depth + 1)
    if (kept === value) continue
    if (result === json) result = (Array.isArray(json) ? [...json] : { ...json }) as Record<string, Json>
    result[key] = kept
  }
  return result
}
