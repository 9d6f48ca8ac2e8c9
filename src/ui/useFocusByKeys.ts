import { type FocusEvent, useState } from 'react'

/**
 * Whether the focus has come by keys into the element that gets these listeners: whatever moves by itself waits
 * as long. A tap leaves the focus behind too, which holds nothing.
 */
export function useFocusByKeys(onCome?: (target: Element) => void) {
  const [isInside, setInside] = useState(false)
  const listeners = {
    onFocus({ target }: FocusEvent) {
      const isByKeys = target.matches(':focus-visible')
      setInside(isByKeys)
      if (isByKeys) onCome?.(target)
    },
    onBlur: () => setInside(false),
  }
  return [isInside, listeners] as const
}
