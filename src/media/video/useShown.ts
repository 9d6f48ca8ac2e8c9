import { type RefObject, useEffect, useState } from 'react'
import { isForeground } from '~/core/appState'
import { useActive } from '~/navigation/usePage'
import { useWatch } from '~/ui/useWatch'

/** A film that is hidden but for less than this share of it is out of sight. */
const LEAST_SHARE = 0.15

/** Whether the user can see the view's page: nothing covers it, and the app is in front. */
export function useShown(): boolean {
  const active = useActive()
  return useWatch(isForeground) && active
}

/** Whether enough of an element is in sight. */
export function useInSight(element: RefObject<Element | null>): boolean {
  const [inSight, setInSight] = useState(false)
  useEffect(() => {
    if (!element.current) return
    const observer = new IntersectionObserver(
      (entries) => setInSight((entries.at(-1)?.intersectionRatio ?? 0) >= LEAST_SHARE),
      { threshold: LEAST_SHARE },
    )
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element])
  return inSight
}

/** True as long as the value is, and for so many ms after it. */
export function useLinger(value: boolean, ms: number): boolean {
  const [lingers, setLingers] = useState(value)
  useEffect(() => {
    if (value) return setLingers(true)
    const timer = setTimeout(() => setLingers(false), ms)
    return () => clearTimeout(timer)
  }, [value, ms])
  return value || lingers
}
