import { type SyntheticEvent, useEffect, useRef } from 'react'
import { hasRealKeyboard } from '~/ui/helpers/hasRealKeyboard'

/**
 * Leads those who use the app by keys or by ear from page to page. A new page gets the focus as soon as it has a title,
 * which screen readers then say; one that comes to the top again gives the focus back to what had it. The answer
 * belongs to the page's frame.
 */
export function useFocusPlace(isOnTop: boolean) {
  const frame = useRef<HTMLElement>(null)
  const last = useRef<Element | null>(null)

  useEffect(() => {
    const { current: element } = frame
    if (!isOnTop || !element || hasFocus(element) || takesFocus(last.current)) return
    const start = () => {
      const title = titleOf(element)
      if (!title) return false
      observer.disconnect()
      // The user may have gone on in the meantime.
      if (hasFocus(element)) return true
      element.setAttribute('aria-label', title)
      element.tabIndex = -1
      return takesFocus(element)
    }
    const observer = new MutationObserver(start)
    if (!start()) observer.observe(element, { childList: true, subtree: true })
    return () => observer.disconnect()
  }, [isOnTop])

  // Not every browser gives the focus to what is clicked, nor does every screen reader.
  const keep = ({ target, currentTarget }: SyntheticEvent<HTMLElement, Event>) => {
    const control = target instanceof Element && target.closest('a, button, input, textarea, [tabindex]')
    if (control && control !== currentTarget) last.current = control
  }
  // A click beside all controls would otherwise give the focus to the frame, and the keys scroll nothing from there.
  const onPointerDownCapture = () => frame.current?.removeAttribute('tabindex')
  return { ref: frame, onPointerDownCapture, onFocus: keep, onClickCapture: keep }
}

const hasFocus = (element: Element) => element.contains(document.activeElement)

/** Gives the focus where that is possible, and opens no phone's keyboard. */
function takesFocus(element: Element | null): boolean {
  if (!(element instanceof HTMLElement) || !element.isConnected) return false
  if (element.matches('input, textarea') && !hasRealKeyboard()) return false
  element.focus({ preventScroll: true })
  return hasFocus(element)
}

/** What the first heading in reach says. */
function titleOf(frame: Element): string {
  const headings = [...frame.querySelectorAll('h1:not([inert] *)')]
  const names = headings.map((one) => one.getAttribute('aria-label') ?? one.textContent)
  return names.find((name) => name?.trim()) ?? ''
}
