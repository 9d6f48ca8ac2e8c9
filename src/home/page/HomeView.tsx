import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { homeTabRetapProvider } from '~/core/appState'
import { comesFirst } from '~/core/comesFirst'
import { useRequestedSubTab } from '~/navigation/useRequestedSubTab'
import { TabPager } from '~/ui/controls/TabPager'
import type { PagedListHandle } from '~/ui/lists/PagedListView'
import { ScrollSpeed, ScrollSpeedContext } from '~/ui/lists/ScrollSpeed'
import { useRetryAfterOutage } from '~/ui/useRetryAfterOutage'
import { useWatch } from '~/ui/useWatch'
import type { HomeInfo } from '../info/HomeInfo'
import { homeInfoProvider } from '../info/HomeInfoNotifier'
import { lastFeatures } from '../info/lastFeatures'
import { anyHomeList, homeLists } from '../lists/homeLists'
import { CertGuideBanner } from './CertGuideBanner'
import { HomeHeader } from './HomeHeader'
import { HomeListPane } from './HomeListPane'
import type { HomeLook } from './HomeLook'
import css from './HomeView.module.css'
import { MatchEntry } from './MatchEntry'
import { StruckUpBar } from './StruckUpBar'
import { useCollapsingHeader } from './useCollapsingHeader'

/** The main tab "交友": the people whom the user can meet. */
export function HomeView({ look }: { look: HomeLook }) {
  const { tabs, header } = look
  const { phase, data: info, error } = useWatch(homeInfoProvider)
  useRetryAfterOutage(error, () => homeInfoProvider().load())
  // What the last run has shown stays until there is news, or the list would jump down then, or slide away.
  const [last] = useState(lastFeatures.read)
  const known = info?.featuresList ?? last?.featuresList
  const features = known ?? (phase === 'error' ? [] : undefined)
  const height = features?.length === 0 ? header.height : header.heightWithEntries
  const first = firstTab(info ?? last)
  const [selected, setSelected] = useState(first)
  useLayoutEffect(() => comesFirst(anyHomeList(({ data, failed }) => data !== null || failed)), [])
  const lists = useRef<(PagedListHandle | null)[]>([])
  const [speed] = useState(() => new ScrollSpeed())
  const collapsing = useCollapsingHeader(height - header.heightOfTabs, selected, lists)

  // The service chooses the first tab, unless the user has chosen before its answer comes.
  const hasChosen = useRef(false)
  const choose = (index: number) => {
    hasChosen.current = true
    setSelected(index)
  }
  useEffect(() => {
    if (!hasChosen.current) setSelected(first)
  }, [first])
  useRequestedSubTab(
    'home',
    tabs.map(({ key }) => key),
    choose,
  )

  const retaps = useWatch(homeTabRetapProvider)
  const answered = useRef(retaps)
  useEffect(() => {
    if (answered.current === retaps) return
    answered.current = retaps
    const tab = tabs[selected]
    lists.current[selected]?.scrollToTop()
    if (tab) void homeLists[tab.list]().refresh()
  }, [retaps, selected, tabs])

  return (
    <ScrollSpeedContext value={speed}>
      <div
        className={css.page}
        style={{ '--home-header': `calc(var(--safe-top) + ${height}px)` } as CSSProperties}
      >
        <HomeHeader
          ref={collapsing.ref}
          look={header}
          features={features}
          tabs={tabs.map(({ label }) => label)}
          selected={selected}
          onSelect={choose}
        />
        <TabPager
          selected={selected}
          onSelect={choose}
          pages={tabs.map((tab, index) => () => (
            <HomeListPane
              type={tab.list}
              nobody={tab.nobody}
              look={look}
              onScroll={(offset) => collapsing.scrolled(index, offset)}
              ref={(handle) => {
                lists.current[index] = handle
              }}
            />
          ))}
        />
        <CertGuideBanner />
        <MatchEntry />
        <StruckUpBar at={look.struckUpAt} />
      </div>
    </ScrollSpeedContext>
  )
}

const firstTab = (info: HomeInfo | null): number =>
  info?.defaultTab?.trim().toLowerCase().includes('new') ? 1 : 0
