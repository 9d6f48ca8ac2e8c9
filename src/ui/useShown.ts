import { createContext, type RefObject, useContext, useEffect, useState } from 'react'
import { isForeground } from '~/core/appState'
import { useWatch } from './useWatch'

/** Whether another page lies over the view's own. */
export const CoveredContext = createContext(false)
/** Whether the view's main tab is the one shown; true outside the tabs. */
export const TabContext = createContext(true)

/** Whether the view's page is the one in front: no page covers it, and its main tab is the one shown. */
export function useActive(): boolean {
  const covered = useContext(CoveredContext)
  return useContext(TabContext) && !covered
}

/** Whether the user can see the view's page: it is in front, and so is the app. Whatever moves does so only then. */
export function useShown(): boolean {
  const active = useActive()
  return useWatch(isForeground) && active
}

/** What is hidden but for less than this share of it is out of sight. */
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
