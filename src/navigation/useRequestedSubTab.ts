import { useEffect } from 'react'
import { currentMainTabProvider, requestedSubTabProvider } from '~/core/appState'
import { useWatch } from '~/ui/useWatch'

/**
 * Moves a main tab's page to the sub tab that somebody has asked for, while that main tab is shown; at any time
 * when it is null.
 */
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
