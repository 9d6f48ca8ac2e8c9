import { requestedMainTabProvider, requestedSubTabProvider } from '~/core/appState'
import { go, pageStack } from './navigation'

/** Closes the other pages and shows a main tab, and in it a sub tab if one is named. */
export function goMainTab(tabKey: string, { subTab = '' }: { subTab?: string | null } = {}): void {
  const key = tabKey.trim()
  if (!key) return
  requestedMainTabProvider().set(key)
  if (subTab?.trim()) requestedSubTabProvider().set(subTab.trim())
  const { top } = pageStack
  const asked = new URLSearchParams(top?.query)
  if (top?.path !== '/' || asked.has('tabKey') || asked.has('tab')) go('/')
}
