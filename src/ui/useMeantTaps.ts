import { useEffect, useState } from 'react'
import { usePainted } from './motion/usePainted'

const TOO_SOON_MS = 500

/**
 * Whether taps on a view that has come by itself are meant for it. In its first half second they were meant for what lay
 * there before: nobody who has seen the view is faster. Its buttons are `aria-disabled` until then, and ignore clicks.
 */
export function useMeantTaps(): boolean {
  const isPainted = usePainted()
  const [isMeant, setMeant] = useState(false)
  useEffect(() => {
    if (!isPainted) return
    const timer = setTimeout(() => setMeant(true), TOO_SOON_MS)
    return () => clearTimeout(timer)
  }, [isPainted])
  return isMeant
}
