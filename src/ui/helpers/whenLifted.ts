/**
 * Runs once the finger is lifted that has just come down on this element. Only the element itself hears of that when it has
 * left the page meanwhile, as rows do that are scrolled out of sight.
 */
export function whenLifted(touched: EventTarget, act: () => void): void {
  const lifted = new AbortController()
  const end = () => {
    lifted.abort()
    act()
  }
  for (const kind of ['touchend', 'touchcancel'])
    touched.addEventListener(kind, end, { signal: lifted.signal })
}
