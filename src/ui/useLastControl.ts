import { type RefObject, type SyntheticEvent, useRef } from 'react'
import { hasRealKeyboard } from './helpers/hasRealKeyboard'

/** Remembers the control within an element that the user has used last. `keep` hears of each focus and click there. */
export function useLastControl() {
  const last: RefObject<Element | null> = useRef(null)
  // Some browsers and screen readers don't focus a control that is clicked, so clicks count too.
  const keep = ({ target, currentTarget }: SyntheticEvent<HTMLElement, Event>) => {
    const control = target instanceof Element && target.closest('a, button, input, textarea, [tabindex]')
    if (control && control !== currentTarget) last.current = control
  }
  return [last, keep] as const
}

/**
 * Focuses an element and gives whether it has worked. On a phone text fields are left out, since they would open its
 * keyboard.
 */
export function giveFocus(element: Element | null): boolean {
  if (!(element instanceof HTMLElement) || !element.isConnected) return false
  if (element.matches('input, textarea') && !hasRealKeyboard()) return false
  element.focus({ preventScroll: true })
  return element.contains(document.activeElement)
}
