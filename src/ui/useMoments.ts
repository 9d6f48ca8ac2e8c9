import { useEffect, useRef, useState } from 'react'
import type { Moment } from '~/core/moments'

/**
 * Runs `work` at each of these moments, as long as the view is there. So a view loads anew what may have ended while
 * nobody looked, such as a price:
 *
 *     useMoments([moments.userBack], () => prices.load())
 */
export function useMoments(which: readonly Moment[], work: () => unknown): void {
  const [all] = useState(which)
  const latest = useRef(work)
  latest.current = work
  useEffect(() => {
    const gone = new AbortController()
    for (const moment of all) moment.add(() => latest.current(), { signal: gone.signal })
    return () => gone.abort()
  }, [all])
}
