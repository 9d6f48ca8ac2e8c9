import { Suspense, useEffect, useLayoutEffect, useState } from 'react'
import {
  currentIndexProvider,
  currentMainTabProvider,
  homeTabRetapProvider,
  messageTabReselectCount,
  requestedMainTabProvider,
} from '~/core/appState'
import { go } from '~/navigation/navigation'
import { TabContext } from '~/navigation/usePage'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import { PageErrorBoundary } from '../PageErrorBoundary'
import type { PropsOf } from '../routes'
import { MainTabBar } from './MainTabBar'
import css from './MainTabShell.module.css'
import { type MainTabSpec, mainTabs } from './mainTabs'

const PRELOAD_AFTER_MS = 1500
/** Pages one tap away: theirs is the code that a user would wait for most. */
const oftenOpened: readonly (() => Promise<unknown>)[] = [
  () => import('~/profile/home/UserHomePage'),
  () => import('~/chat/page/ChatPage'),
]

const retapCounters = new Map([
  ['home', homeTabRetapProvider],
  ['message', messageTabReselectCount],
])

function select(tabs: readonly MainTabSpec[], key: string): void {
  const index = tabs.findIndex((tab) => tab.key === key)
  if (index < 0) return
  currentIndexProvider().set(index)
  currentMainTabProvider().set(key)
}

/** The main page: a tab's page is made on the first visit and stays alive behind the others. */
export default function MainTabShell({ tabKey, tab }: PropsOf<'rootTab'>) {
  const tabs = mainTabs()
  const current = useWatch(currentMainTabProvider)
  const requested = useWatch(requestedMainTabProvider)
  const [visited, setVisited] = useState<readonly string[]>([current])
  if (!visited.includes(current)) setVisited([...visited, current])

  // Before the browser paints: the tab of before would flash.
  useLayoutEffect(() => {
    if (requested === null) return
    requestedMainTabProvider().set(null)
    select(tabs, requested)
  }, [requested, tabs])

  useEffect(() => {
    if (tabKey === null && tab === null) return
    select(tabs, tabKey ?? tabs[tab ?? 0]?.key ?? '')
    go('/')
  }, [tabKey, tab, tabs])

  useEffect(() => {
    const timer = setTimeout(async () => {
      // One after the other: the user may be scrolling.
      for (const load of [...tabs.map(({ preload }) => preload), ...oftenOpened]) await load().catch(() => {})
    }, PRELOAD_AFTER_MS)
    return () => clearTimeout(timer)
  }, [tabs])

  const tapped = (key: string) => {
    if (key !== current) return select(tabs, key)
    const counter = retapCounters.get(key)?.()
    counter?.set(counter.state + 1)
  }

  return (
    <div className={css.shell}>
      <div className={css.tabs}>
        {tabs.map(({ key, Page }) => {
          const selected = key === current
          if (!selected && !visited.includes(key)) return null
          return (
            <div
              key={key}
              className={`${css.tab} ${selected ? '' : css.hidden}`}
              inert={!selected}
              data-tab={key}
            >
              <TabContext value={selected}>
                <PageErrorBoundary>
                  <Suspense fallback={<StatusView kind="loading" />}>
                    <Page />
                  </Suspense>
                </PageErrorBoundary>
              </TabContext>
            </div>
          )
        })}
      </div>
      <MainTabBar tabs={tabs} selected={current} onTap={tapped} />
    </div>
  )
}
