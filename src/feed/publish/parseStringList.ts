import { parseString } from '~/core/json'

/**
 * Reads the service's ways to write a list of texts: a JSON list, a text that holds a list ("['a', 'b']"), or texts
 * with commas between them. Leaves out blank texts.
 */
export function parseStringList(value: unknown): string[] {
  if (Array.isArray(value)) return value.map((one) => parseString(one).trim()).filter(Boolean)
  const text = parseString(value).trim()
  if (['', 'null', 'false'].includes(text.toLowerCase())) return []
  if (!text.startsWith('[') || !text.endsWith(']')) return split(text)
  try {
    const list: unknown = JSON.parse(text)
    if (Array.isArray(list)) return parseStringList(list)
  } catch {}
  return split(text.slice(1, -1))
}

const split = (text: string): string[] => text.split(',').map(unquoteText).filter(Boolean)

function unquoteText(text: string): string {
  const plain = text.trim()
  return /^'.*'$|^".*"$/s.test(plain) ? plain.slice(1, -1).trim() : plain
}
