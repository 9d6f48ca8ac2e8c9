/** The mark on the app's screen while the user taps and writes, and does not move the focus by keys. */
const TOUCHED = 'data-touched'

/**
 * Keeps the mark that the user works by taps, until the signal aborts. Browsers take every key for a sign that the user
 * needs to see the focus, also those of a phone's keyboard. Where such a user goes back, the button that gets the focus
 * would have a ring; base.css draws none below the mark.
 */
export function followTouches(screen: Element, signal: AbortSignal): void {
  const options = { capture: true, signal }
  addEventListener('pointerdown', () => screen.setAttribute(TOUCHED, ''), options)
  const pressKey = ({ key, target }: KeyboardEvent) => {
    const isWriting = target instanceof Element && target.matches('input, textarea') && key !== 'Tab'
    if (!isWriting) screen.removeAttribute(TOUCHED)
  }
  addEventListener('keydown', pressKey, options)
}

/** Whether an element has got the focus by keys. A focus that a tap has left behind doesn't count. */
export const isFocusedByKeys = (element: Element): boolean =>
  element.matches(':focus-visible') && !element.closest(`[${TOUCHED}]`)
