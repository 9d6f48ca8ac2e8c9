import { type FocusEvent, useState } from 'react'
import { isFocusedByKeys } from './helpers/isFocusedByKeys'

/**
 * Whether the focus has come by keys into the element that gets the returned listeners. Things that move by themselves
 * stop meanwhile. A focus that a tap has left behind doesn't count.
 */
export function useFocusByKeys(onCome?: (target: Element) => void) {
  const [isInside, setInside] = useState(false)
  const listeners = {
    onFocus({ target }: FocusEvent) {
      const isByKeys = isFocusedByKeys(target)
      setInside(isByKeys)
      if (isByKeys) onCome?.(target)
    },
    onBlur: () => setInside(false),
  }
  return [isInside, listeners] as const
}
