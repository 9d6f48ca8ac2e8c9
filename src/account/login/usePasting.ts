import { useRef } from 'react'
import type { PhoneLoginNotifier } from './PhoneLoginNotifier'

const LONG_PRESS_MS = 500

/** Properties for an element on which a long press pastes the code from the clipboard. */
export function usePasting(login: PhoneLoginNotifier) {
  const pressedAt = useRef(0)
  const isLong = () => performance.now() - pressedAt.current >= LONG_PRESS_MS
  const gesture = {
    onPointerDown() {
      pressedAt.current = performance.now()
    },
    // Only the end of a touch counts as the gesture that browsers want before the clipboard is read.
    onPointerUp() {
      if (isLong()) void login.pasteSmsCodeFromClipboard()
    },
    onContextMenu: (event: { preventDefault(): void }) => event.preventDefault(),
  }
  return { gesture, isLong }
}
