import { useEffect, useState } from 'react'

/**
 * The events that show that the phone is used. "scroll" is among them, since a fling goes on after its touch, and keys
 * and wheels scroll without a touch; "focus", since the user can come back to a window that was in sight all the time.
 */
const signsOfUse = ['pointerdown', 'pointerup', 'keydown', 'scroll', 'focus']

/**
 * Whether the user has left the phone alone for `afterMs`. Ornaments stand still then: otherwise a phone that lies
 * about with the app in front never rests.
 */
export function useResting(afterMs = 10_000): boolean {
  const [resting, setResting] = useState(false)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const wake = () => {
      clearTimeout(timer)
      setResting(false)
      timer = setTimeout(() => setResting(true), afterMs)
    }
    const listening = new AbortController()
    const options = { signal: listening.signal, capture: true, passive: true }
    for (const sign of signsOfUse) addEventListener(sign, wake, options)
    document.addEventListener('visibilitychange', wake, options)
    wake()
    return () => {
      listening.abort()
      clearTimeout(timer)
    }
  }, [afterMs])
  return resting
}
