/** The browser's own small store; null where storage is forbidden, which throws on the mere look at it. */
export function webStorage(kind: 'localStorage' | 'sessionStorage'): Storage | null {
  try {
    return globalThis[kind]
  } catch {
    return null
  }
}
