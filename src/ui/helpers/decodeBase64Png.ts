/** The bytes of a picture that the service sends as a text; null when the text is empty or broken. */
export function decodeBase64Png(text: string): Uint8Array<ArrayBuffer> | null {
  const trimmed = text.trim()
  if (trimmed === '') return null
  try {
    return Uint8Array.from(atob(trimmed.replace('data:image/png;base64,', '')), (char) => char.charCodeAt(0))
  } catch {
    return null
  }
}
