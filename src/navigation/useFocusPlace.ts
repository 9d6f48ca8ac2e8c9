import { type SyntheticEvent, useEffect, useRef } from 'react'
import { hasRealKeyboard } from '~/ui/helpers/hasRealKeyboard'

/**
 * Moves the focus for users of a keyboard or screen reader. A new page gets the focus as soon as it has a title, which
 * screen readers then say; a page that comes to the top again gives the focus back to the element that had it. The
 * returned props belong to the page's frame.
 */
export function useFocusPlace(isOnTop: boolean) {
  const frame = useRef<HTMLElement>(null)
  const last = useRef<Element | null>(null)

  useEffect(() => {
    const { current: element } = frame
    if (!isOnTop || !element || hasFocus(element) || giveFocus(last.current)) return
    const start = () => {
      const title = titleOf(element)
      if (!title) return false
      observer.disconnect()
      // The user may have moved the focus in the meantime.
      if (hasFocus(element)) return true
      element.setAttribute('aria-label', title)
      element.tabIndex = -1
      return giveFocus(element)
    }
    const observer = new MutationObserver(start)
    if (!start())
      observer.observe(element, { childList: true, subtree: true, attributeFilter: ['aria-busy'] })
    return () => observer.disconnect()
  }, [isOnTop])

  // Some browsers and screen readers don't focus a control that is clicked, so clicks count too.
  const keep = ({ target, currentTarget }: SyntheticEvent<HTMLElement, Event>) => {
    const control = target instanceof Element && target.closest('a, button, input, textarea, [tabindex]')
    if (control && control !== currentTarget) last.current = control
  }
  // Without "tabindex" a click beside all controls doesn't focus the frame, from which keys would scroll nothing.
  const onPointerDownCapture = () => frame.current?.removeAttribute('tabindex')
  return { ref: frame, onPointerDownCapture, onFocus: keep, onClickCapture: keep }
}

const hasFocus = (element: Element) => element.contains(document.activeElement)

/**
 * Focuses an element and gives whether it has worked. On a phone text fields are left out, since they would open its
 * keyboard.
 */
export function giveFocus(element: Element | null): boolean {
  if (!(element instanceof HTMLElement) || !element.isConnected) return false
  if (element.matches('input, textarea') && !hasRealKeyboard()) return false
  element.focus({ preventScroll: true })
  return hasFocus(element)
}

/** The text of the first heading that can be used, and doesn't only say that the title is on its way. */
function titleOf(frame: Element): string {
  const headings = [...frame.querySelectorAll('h1:not([inert] *, [aria-busy="true"])')]
  const names = headings.map((one) => one.getAttribute('aria-label') ?? one.textContent)
  return names.find((name) => name?.trim()) ?? ''
}
