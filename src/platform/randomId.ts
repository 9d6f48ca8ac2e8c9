/**
 * Makes an id of 32 hexadecimal digits. It works also where `crypto.randomUUID` is missing: on a page that came over
 * plain http.
 */
export function randomId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  return [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')
}
