import { useLayoutEffect, useRef, useState } from 'react'

const STEPS = 10
const STEP_MS = 200

interface Roll {
  /** The number of the face that is shown while the dice roll, from 0 to 9. */
  step: number
  /** Whether the result is shown. */
  finished: boolean
}

/**
 * Rolls dice and the like, once for a message, and anew when it is sent again. `onFinished` has to mark the message as
 * rolled; it also runs when the view disappears before the end.
 */
export function useRoll(id: string | number, rolls: boolean, onFinished: () => void): Roll {
  const [at, setAt] = useState({ id, step: 0, finished: !rolls })
  const finish = useRef(onFinished)
  finish.current = onFinished

  // Before the next frame, or that would show what comes out.
  useLayoutEffect(() => {
    if (!rolls) return setAt({ id, step: 0, finished: true })
    setAt({ id, step: 0, finished: false })
    let step = 0
    let marked = false
    const end = () => {
      clearInterval(timer)
      if (!marked) finish.current()
      marked = true
    }
    const timer = setInterval(() => {
      step++
      setAt({ id, step: Math.min(step, STEPS - 1), finished: step >= STEPS })
      if (step >= STEPS) end()
    }, STEP_MS)
    return end
  }, [id, rolls])

  return at.id === id ? at : { step: 0, finished: !rolls }
}
