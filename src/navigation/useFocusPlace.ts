import { useEffect, useRef } from 'react'
import { giveFocus, useLastControl } from '~/ui/useLastControl'

/**
 * Moves the focus for users of a keyboard or screen reader. A new page gets the focus as soon as it has a title, which
 * screen readers then say; a page that comes to the top again gives the focus back to the element that had it. The
 * returned props belong to the page's frame.
 */
export function useFocusPlace(isOnTop: boolean) {
  const frame = useRef<HTMLElement>(null)
  const [last, keep] = useLastControl()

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
  }, [isOnTop, last])

  // Without "tabindex" a click beside all controls doesn't focus the frame, from which keys would scroll nothing.
  const onPointerDownCapture = () => frame.current?.removeAttribute('tabindex')
  return { ref: frame, onPointerDownCapture, onFocus: keep, onClickCapture: keep }
}

const hasFocus = (element: Element) => element.contains(document.activeElement)

/** The text of the first heading that can be used, and doesn't only say that the title is on its way. */
function titleOf(frame: Element): string {
  const headings = [...frame.querySelectorAll('h1:not([inert] *, [aria-busy="true"])')]
  const names = headings.map((one) => one.getAttribute('aria-label') ?? one.textContent)
  return names.find((name) => name?.trim()) ?? ''
}
