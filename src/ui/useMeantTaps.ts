import { useEffect, useState } from 'react'
import { usePainted } from './motion/usePainted'

const TOO_SOON_MS = 500
/** Within this time a tap is the second one of a double tap. */
export const SECOND_TAP_MS = 400

/**
 * Whether taps on a view that has come by itself are meant for it. In its first half second they were meant for what lay
 * there before: nobody who has seen the view is faster. Its buttons are `aria-disabled` until then, and ignore clicks.
 * For a view that the user has opened, and may know by heart, `SECOND_TAP_MS` is enough.
 */
export function useMeantTaps(ms = TOO_SOON_MS): boolean {
  const isPainted = usePainted()
  const [isMeant, setMeant] = useState(false)
  useEffect(() => {
    if (!isPainted) return
    const timer = setTimeout(() => setMeant(true), ms)
    return () => clearTimeout(timer)
  }, [isPainted, ms])
  return isMeant
}
