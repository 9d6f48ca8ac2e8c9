/** A page of the stack. */
export interface Page {
  readonly key: string
  /** The path without its query. */
  readonly path: string
  /** The query with its question mark; "" when there is none. */
  readonly query: string
  /** A value that the opener handed over beside the location; null when there is none. */
  readonly extra: unknown
  /** Whether the page slides in when it opens. */
  readonly slides: boolean
  /** Whether the user has seen the page in this run. A page from before a reload is drawn only then. */
  readonly opened: boolean
  /** Aborts when the page is closed. */
  readonly signal: AbortSignal
}

/** The part of a page that outlives a reload. */
export interface SavedPage {
  readonly key: string
  readonly location: string
  readonly extra?: unknown
}

export const locationOf = (page: Page): string => page.path + page.query

export function splitLocation(location: string): { path: string; query: string } {
  const [whole = ''] = location.split('#')
  const at = whole.indexOf('?')
  const path = at < 0 ? whole : whole.slice(0, at)
  const query = at < 0 ? '' : whole.slice(at)
  return {
    path: path.length > 1 ? path.replace(/\/+$/, '') || '/' : path || '/',
    query: query === '?' ? '' : query,
  }
}

/** Makes a key that no other page has had, not even in another run of the app: the browser's history outlives a run. */
export const newPageKey = (): string => Math.random().toString(36).slice(2)
