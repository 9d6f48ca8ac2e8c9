/** A frame does not tell when its page cannot be had: it shows the browser's own error page. */
export function isReachable(url: string, signal: AbortSignal): Promise<boolean> {
  return fetch(url, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', signal }).then(
    ({ ok, type }) => ok || type === 'opaque',
    () => false,
  )
}
