/**
 * Server JSON is loose: flags come as booleans, texts or numbers, numbers as texts, texts with broken
 * UTF-16. These helpers give the type a field needs, with a default instead of an error.
 */

export type Json = null | boolean | number | string | Json[] | { [key: string]: Json }
export type JsonMap = { [key: string]: Json }

export function parseBoolOrNull(value: unknown): boolean | null {
  if (typeof value === 'boolean') return value
  if (typeof value === 'number') return Number.isInteger(value) ? value !== 0 : null
  if (typeof value !== 'string') return null
  const text = value.toLowerCase()
  if (text === 'true' || text === '1') return true
  if (text === 'false' || text === '0') return false
  return null
}

export function parseBool(value: unknown, fallback = false): boolean {
  return parseBoolOrNull(value) ?? fallback
}

const decimalInteger = /^\s*[+-]?\d+\s*$/

/** The whole number in a text; null for texts such as "12a", "1.5" and "". */
export function parseDecimal(text: string): number | null {
  return decimalInteger.test(text) ? Number(text) : null
}

export function parseIntOrNull(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? Math.trunc(value) + 0 : null
  return typeof value === 'string' ? parseDecimal(value) : null
}

export function parseInt(value: unknown, fallback = 0): number {
  return parseIntOrNull(value) ?? fallback
}

export function parseString(value: unknown, fallback = ''): string {
  if (value === null || value === undefined) return repairLoneSurrogates(fallback)
  if (typeof value === 'string') return repairLoneSurrogates(value)
  return repairLoneSurrogates(typeof value === 'object' ? JSON.stringify(value) : String(value))
}

/** Replaces each unpaired UTF-16 surrogate with U+FFFD; a whole text is returned as it is. */
export function repairLoneSurrogates(text: string): string {
  return text.isWellFormed() ? text : text.toWellFormed()
}

export function boolToJsonString(value: boolean | null): 'True' | 'False' | null {
  return value === null ? null : value ? 'True' : 'False'
}

/** Reads a date with or without a time; null for anything else. Without a zone it is a time of the phone's own zone. */
export function tryParseDateTime(text: string): Date | null {
  if (!/^[+-]?\d{4,6}-?\d\d-?\d\d/.test(text)) return null
  const isDay = /^\d{4}-\d\d-\d\d$/.test(text)
  const date = new Date(isDay ? `${text}T00:00` : text.replace(' ', 'T'))
  return Number.isNaN(date.getTime()) ? null : date
}

export function isJsonMap(value: unknown): value is JsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function asJsonMap(body: unknown): JsonMap {
  if (isJsonMap(body)) return body
  throw new Error('接口返回格式错误')
}

/** The map in a JSON text; null when the text is empty, broken or holds something else. */
export function parseJsonMap(text: string | null | undefined): JsonMap | null {
  if (!text) return null
  try {
    const value: unknown = JSON.parse(text)
    return isJsonMap(value) ? value : null
  } catch {
    return null
  }
}
