import { useCallback, useEffect, useRef, useState } from 'react'
import { isCompanionInfo, type PersonalInfo } from './PersonalInfo'

const SHOW_MS = 2000
const HIDE_MS = 20_000

/** Whether to point at the greeting button: for a while after the page has opened, and again for another person. */
export function useStrikeUpHint(detail: PersonalInfo): [shown: boolean, cancel: () => void] {
  const [shown, setShown] = useState(false)
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  const cancel = useCallback(() => {
    timers.current.forEach(clearTimeout)
    setShown(false)
  }, [])

  const { userId, isSelf, greeted, black, targetBlack } = detail
  const isAi = isCompanionInfo(detail)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the hint begins anew for another person
  useEffect(() => {
    if (isSelf || greeted || black || targetBlack || isAi) return
    timers.current = [setTimeout(() => setShown(true), SHOW_MS), setTimeout(() => setShown(false), HIDE_MS)]
    return cancel
  }, [userId, isSelf, greeted, black, targetBlack, isAi, cancel])

  return [shown, cancel]
}
