import { type CSSProperties, useEffect, useRef, useState } from 'react'
import { homeTabRetapProvider } from '~/core/appState'
import { useRequestedSubTab } from '~/navigation/useRequestedSubTab'
import { TabPager } from '~/ui/controls/TabPager'
import type { PagedListHandle } from '~/ui/lists/PagedListView'
import { ScrollSpeed, ScrollSpeedContext } from '~/ui/lists/ScrollSpeed'
import { useWatch } from '~/ui/useWatch'
import { homeInfoProvider } from '../info/HomeInfoNotifier'
import { readLastFeatures } from '../info/lastFeatures'
import { homeLists } from '../lists/homeLists'
import { CertGuideBanner } from './CertGuideBanner'
import { HomeHeader } from './HomeHeader'
import { HomeListPane } from './HomeListPane'
import css from './HomePage.module.css'
import { MatchEntry } from './MatchEntry'
import { StruckUpBar } from './StruckUpBar'
import { useCollapsingHeader } from './useCollapsingHeader'

const tabs = [
  { key: 'recommend', label: '推荐', type: 'nearby', emptyText: '暂无附近用户' },
  { key: 'new_user', label: '在线', type: 'newUser', emptyText: '暂无在线用户' },
] as const
const keys = tabs.map(({ key }) => key)
const labels = tabs.map(({ label }) => label)

const HEIGHT = 97
const HEIGHT_WITH_FEATURES = 204
const TAB_BAR = 54

/** The main tab "交友": the people whom the user can meet. */
export default function HomePage() {
  const { phase, data: info } = useWatch(homeInfoProvider)
  // Most people get some: their place is kept while they load, or the list would jump down as they come.
  const [lastFeatures] = useState(readLastFeatures)
  const features = phase === 'error' ? [] : (info?.featuresList ?? lastFeatures)
  const height = features?.length === 0 ? HEIGHT : HEIGHT_WITH_FEATURES
  const [selected, setSelected] = useState(0)
  const lists = useRef<(PagedListHandle | null)[]>([])
  const [speed] = useState(() => new ScrollSpeed())
  const header = useCollapsingHeader(height - TAB_BAR, selected, lists)

  // The server chooses the first tab. The same choice in a later answer does not move the user again.
  const defaultTab = info?.defaultTab?.trim().toLowerCase() ?? null
  useEffect(() => {
    if (defaultTab !== null) setSelected(defaultTab.includes('new') ? 1 : 0)
  }, [defaultTab])
  useRequestedSubTab('home', keys, setSelected)

  const retaps = useWatch(homeTabRetapProvider)
  const answered = useRef(retaps)
  useEffect(() => {
    if (answered.current === retaps) return
    answered.current = retaps
    const tab = tabs[selected]
    lists.current[selected]?.scrollToTop()
    if (tab) void homeLists[tab.type]().refresh()
  }, [retaps, selected])

  return (
    <ScrollSpeedContext value={speed}>
      <div
        className={css.page}
        style={{ '--home-header': `calc(var(--safe-top) + ${height}px)` } as CSSProperties}
      >
        <HomeHeader
          ref={header.ref}
          features={features}
          tabs={labels}
          selected={selected}
          onSelect={setSelected}
        />
        <TabPager
          selected={selected}
          onSelect={setSelected}
          pages={tabs.map((tab, index) => () => (
            <HomeListPane
              type={tab.type}
              emptyText={tab.emptyText}
              onScroll={(offset) => header.scrolled(index, offset)}
              ref={(handle) => {
                lists.current[index] = handle
              }}
            />
          ))}
        />
        <CertGuideBanner />
        <MatchEntry />
        <StruckUpBar />
      </div>
    </ScrollSpeedContext>
  )
}
