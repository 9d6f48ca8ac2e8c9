import { type FocusEvent, useEffect, useRef } from 'react'
import { giveFocus } from '~/ui/useLastControl'

/**
 * Keeps taps and keys from a part of a page while `busy`. It loses the focus with that, and gets it back afterwards. The
 * returned props belong to the part's element.
 */
export function useInert(busy: boolean) {
  const focused = useRef<Element>(null)
  useEffect(() => {
    if (!busy && document.activeElement === document.body) giveFocus(focused.current)
  }, [busy])
  const onFocus = ({ target }: FocusEvent) => {
    focused.current = target
  }
  return { inert: busy, onFocus }
}
