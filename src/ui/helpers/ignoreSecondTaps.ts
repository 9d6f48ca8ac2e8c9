import { SECOND_TAP_MS } from '../useMeantTaps'

/** So many pixels lie between the taps of a double tap at the most. */
const NEAR = 20

/**
 * Ignores the second tap of a double tap when the button under the finger no longer says what the first one has tapped:
 * it was meant for what the first tap has closed, moved or changed. What lies there now may cost coins.
 */
export function ignoreSecondTaps(screen: HTMLElement, signal: AbortSignal): void {
  let first = { at: Number.NEGATIVE_INFINITY, x: 0, y: 0, words: '' }
  const tapped = (event: MouseEvent) => {
    const { target, detail, timeStamp: at, clientX: x, clientY: y } = event
    const button = target instanceof Element && target.closest('button')
    // Keys and screen readers click without a tap; their detail is 0. A tap beside all buttons, or one that came too soon
    // for them, has changed nothing.
    if (detail === 0 || !button) return
    const words = button.getAttribute('aria-label') ?? button.textContent
    const isSecond = at - first.at < SECOND_TAP_MS && Math.hypot(x - first.x, y - first.y) < NEAR
    if (isSecond && words !== first.words) {
      event.stopPropagation()
      event.preventDefault()
    } else if (button.getAttribute('aria-disabled') !== 'true') {
      // A busy button ignores taps: the next one is meant for what it says then.
      first = { at, x, y, words }
    }
  }
  screen.addEventListener('click', tapped, { capture: true, signal })
  // Whoever has written something since then has gone on to the next step.
  screen.addEventListener('input', () => (first.at = Number.NEGATIVE_INFINITY), { signal })
}
