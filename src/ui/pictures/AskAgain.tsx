import { useEffect, useRef } from 'react'
import { moments } from '~/core/moments'
import { useMoments } from '../useMoments'
import { useShown } from '../useShown'

/** The pauses after which a picture that has failed is asked for again. */
export const PAUSES_MS = [5000, 10_000, 20_000, 40_000, 80_000]

interface Props {
  /** Whether the picture has been asked for again, and the answer is still awaited. */
  isAsked: boolean
  ask: () => void
}

/**
 * Asks for a picture that has failed: a few times while its page is in front, each time that the page comes back to the
 * front, when the network is back, and once when the service answers again. It is drawn beside failed pictures alone,
 * since whatever knows which page is in front is drawn anew when another page opens.
 */
export function AskAgain({ isAsked, ask }: Props) {
  const isShown = useShown()
  const wasHidden = useRef(false)
  const tries = useRef(0)
  const latest = useRef(ask)
  latest.current = ask

  useMoments([moments.networkBack], ask)
  useEffect(() => moments.heartbeat.add(() => latest.current(), { once: true }), [])
  useEffect(() => {
    if (!isShown) wasHidden.current = true
    if (!isShown || isAsked) return
    if (wasHidden.current) {
      wasHidden.current = false
      return latest.current()
    }
    const pause = PAUSES_MS[tries.current]
    if (pause === undefined) return
    const timer = setTimeout(() => {
      tries.current++
      latest.current()
    }, pause)
    return () => clearTimeout(timer)
  }, [isShown, isAsked])
  return null
}
