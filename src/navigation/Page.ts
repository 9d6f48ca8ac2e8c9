/** A page of the stack. */
export interface Page {
  readonly key: string
  /** The path without its query. */
  readonly path: string
  /** With its question mark; empty when there is none. */
  readonly query: string
  /** What the opener handed over beside the location; null when nothing. */
  readonly extra: unknown
  /** Whether it slides in. */
  readonly slides: boolean
  /** False for a page from before a reload that nobody has looked at since: it is not drawn yet. */
  readonly opened: boolean
  /** Ends when the page is closed. */
  readonly signal: AbortSignal
}

/** What is kept of a page over a reload. */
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

/** Unlike any other, also of another run of the app: the browser's history outlives a run. */
export const newPageKey = (): string => Math.random().toString(36).slice(2)
