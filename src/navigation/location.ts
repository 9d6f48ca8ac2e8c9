import { withoutPairs } from '~/core/withoutPairs'
import { splitLocation } from './Page'

/** Adds a query to a path; pairs without a value are left out. */
export function withQuery(path: string, pairs: Record<string, string | number | null>): string {
  const query = Object.entries(pairs)
    .filter(([, value]) => value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(value as string)}`)
    .join('&')
  return query ? `${path}?${query}` : path
}

/** The parameters that a link from outside may set: they say whom or what a page is about. */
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
 * Removes the words from a location that somebody else has written, in a link into the app or behind a notification.
 * Pages would show them as the app's own: a title, a friend's name, the number in a form.
 */
export function withoutForeignWords(location: string): string {
  const { path, query } = splitLocation(location)
  const given = new URLSearchParams(query)
  const kept = Object.fromEntries(fromOutside.map((name) => [name, given.get(name)]))
  // Without "nav" a web page always stands below the bar that names its host.
  return withQuery(path, { ...kept, url: kept.url ? withoutPairs(kept.url, ['nav']) : null })
}
