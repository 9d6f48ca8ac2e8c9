import { useEffect } from 'react'
import { currentMainTabProvider, requestedSubTabProvider } from '~/core/appState'
import { useWatch } from '~/ui/useWatch'

/** Shows the sub tab that another page has asked for, while `mainTab` is shown; for null, at any time. */
export function useRequestedSubTab(
  mainTab: string | null,
  keys: readonly string[],
  select: (index: number) => void,
): void {
  const current = useWatch(currentMainTabProvider)
  const requested = useWatch(requestedSubTabProvider)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a request moves the page
  useEffect(() => {
    if (requested === null || (mainTab !== null && current !== mainTab)) return
    const index = keys.findIndex((key) => key.toLowerCase() === requested.trim().toLowerCase())
    if (index < 0) return
    requestedSubTabProvider().set(null)
    select(index)
  }, [requested, current])
}
