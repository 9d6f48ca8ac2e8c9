/**
 * Runs once the finger is lifted that has just come down on this element. Only the element itself hears of that when it has
 * left the page meanwhile, as rows do that are scrolled out of sight.
 */
export function whenLifted(touched: EventTarget, act: (end: Event) => void): void {
  const lifted = new AbortController()
  const end = (event: Event) => {
    lifted.abort()
    act(event)
  }
  for (const kind of ['touchend', 'touchcancel'])
    touched.addEventListener(kind, end, { signal: lifted.signal })
}
