import { createContext, type RefObject, useContext, useEffect, useState } from 'react'
import { isForeground } from '~/core/appState'
import { useWatch } from './useWatch'

/** Whether another page lies over the view's own. */
export const CoveredContext = createContext(false)
/** Whether the main tab of the view is the one shown; true outside the tabs. */
export const TabContext = createContext(true)

/** Whether the view's page is the one in front: no page covers it, and its main tab is the one shown. */
export function useActive(): boolean {
  const covered = useContext(CoveredContext)
  return useContext(TabContext) && !covered
}

/** Whether the user can see the view's page: it is in front, and so is the app. Views move only then. */
export function useShown(): boolean {
  const active = useActive()
  return useWatch(isForeground) && active
}

/** The share of an element that must be in sight for it to count as seen. */
const LEAST_SHARE = 0.15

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
