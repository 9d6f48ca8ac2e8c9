/**
 * Colours that come as texts from outside. Only these functions' results go into a style.
 */

/** "#RRGGBB" or "#AARRGGBB", with or without its "#", as a colour of CSS; none for anything else. */
export function parseHexColor(text: string): string | null {
  const digits = text.replace(/^#/, '')
  if (!/^([\da-f]{6}|[\da-f]{8})$/i.test(digits)) return null
  return digits.length === 6 ? `#${digits}` : `#${digits.slice(2)}${digits.slice(0, 2)}`
}

/** Six digits after any number of "#"; dark grey for anything else. */
export function parseHexColorOrGrey(text: string): string {
  const digits = text.replaceAll('#', '')
  return /^[\da-f]{6}$/i.test(digits) ? `#${digits}` : '#333333'
}
