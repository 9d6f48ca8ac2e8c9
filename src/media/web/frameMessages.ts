/** More than any page needs. One that sends them without end would leave the app no time for the user. */
const MOST_A_SECOND = 1000

/**
 * Whether a message comes from the page in a frame, or from one inside that page. A page that has gone since has no
 * source any more, and counts too.
 */
export function comesFrom(frame: Window, source: MessageEventSource | null): boolean {
  let page = source as Window | null | undefined
  while (page && page !== frame && page.parent !== page) page = page.parent
  return source === null || page === frame
}

/** Counts messages; the function tells whether there are too many. */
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
