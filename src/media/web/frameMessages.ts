/** More messages than any page needs. Endless ones would leave the app no time for the user. */
const MOST_A_SECOND = 1000

/**
 * Whether a message comes from the page in a frame, or from a page inside that page. Messages without a source count,
 * too: their page has left since.
 */
export function comesFrom(frame: Window, source: MessageEventSource | null): boolean {
  let page = source as Window | null | undefined
  while (page && page !== frame && page.parent !== page) page = page.parent
  return source === null || page === frame
}

/** Gives a function to call for each message; it tells whether there are too many. */
export function countMessages(): () => boolean {
  let count = 0
  let since = 0
  return () => {
    const now = performance.now()
    if (now - since > 1000) {
      since = now
      count = 0
    }
    return ++count > MOST_A_SECOND
  }
}
