import { splitLocation } from './Page'

/** A path with those pairs that have a value. */
export function withQuery(path: string, pairs: Record<string, string | number | null>): string {
  const query = Object.entries(pairs)
    .filter(([, value]) => value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(value as string)}`)
    .join('&')
  return query ? `${path}?${query}` : path
}

/**
 * A location that somebody else has written, in a link into the app or behind a notification. Pages show the words in
 * their location as the app's own, such as the number that is bound to the account or the name of a feature: from
 * outside come only names, numbers and addresses, no sentences.
 */
export function withoutForeignWords(location: string): string {
  const { path, query } = splitLocation(location)
  const values = [...new URLSearchParams(query)]
  const kept = values.filter(([name, value]) => name === 'url' || /^[!-~]*$/.test(value))
  return kept.length === values.length ? location : withQuery(path, Object.fromEntries(kept))
}
