import { withoutPairs } from '~/core/withoutPairs'
import { splitLocation } from './Page'

/** A path with those pairs that have a value. */
export function withQuery(path: string, pairs: Record<string, string | number | null>): string {
  const query = Object.entries(pairs)
    .filter(([, value]) => value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(value as string)}`)
    .join('&')
  return query ? `${path}?${query}` : path
}

/** What tells a page whom or what it is about. */
const fromOutside = [
  'tabKey',
  'tab',
  'url',
  'userId',
  'groupId',
  'robotId',
  'isSelf',
  'targetIndex',
  'triggerType',
  'continuePlay',
]

/**
 * A location that somebody else has written, in a link into the app or behind a notification. Pages take the rest of
 * their location for the app's own words: a title, the name of a friend, the number that a form begins with.
 */
export function withoutForeignWords(location: string): string {
  const { path, query } = splitLocation(location)
  const given = new URLSearchParams(query)
  const kept = Object.fromEntries(fromOutside.map((name) => [name, given.get(name)]))
  // Nor does a web page stand without the bar above it.
  return withQuery(path, { ...kept, url: kept.url ? withoutPairs(kept.url, ['nav']) : null })
}
