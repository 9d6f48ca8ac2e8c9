/** A path with those pairs that have a value. */
export function withQuery(path: string, pairs: Record<string, string | number | null>): string {
  const query = Object.entries(pairs)
    .filter(([, value]) => value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(value as string)}`)
    .join('&')
  return query ? `${path}?${query}` : path
}
