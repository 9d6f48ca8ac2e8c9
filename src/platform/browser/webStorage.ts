/** The browser's own small store; null where storage is forbidden, since there even reading the property throws. */
export function webStorage(kind: 'localStorage' | 'sessionStorage'): Storage | null {
  try {
    return globalThis[kind]
  } catch {
    return null
  }
}
