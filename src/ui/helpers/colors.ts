/** These functions read colours that come as texts from outside. Only their results go into a style. */

/** Turns "#RRGGBB" or "#AARRGGBB", with or without its "#", into a colour of CSS; null for anything else. */
export function parseHexColor(text: string): string | null {
  const digits = text.replace(/^#/, '')
  if (!/^([\da-f]{6}|[\da-f]{8})$/i.test(digits)) return null
  return digits.length === 6 ? `#${digits}` : `#${digits.slice(2)}${digits.slice(0, 2)}`
}

/** Reads six digits after any number of "#"; dark grey for anything else. */
export function parseHexColorOrGrey(text: string): string {
  const digits = text.replaceAll('#', '')
  return /^[\da-f]{6}$/i.test(digits) ? `#${digits}` : '#333333'
}
