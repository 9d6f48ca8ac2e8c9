import { memo, useDeferredValue, useEffect, useLayoutEffect, useState } from 'react'
import {
  currentIndexProvider,
  currentMainTabProvider,
  homeTabRetapProvider,
  messageTabReselectCount,
  requestedMainTabProvider,
} from '~/core/appState'
import { codeChanges } from '~/core/Code'
import { currentEdition } from '~/core/editions'
import { go } from '~/navigation/navigation'
import { CodeView } from '~/ui/CodeView'
import { HiddenTitle } from '~/ui/controls/HiddenTitle'
import { TabContext } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { followMainPage } from '../launch/keepLaunchPicture'
import { PageErrorBoundary } from '../PageErrorBoundary'
import { fetchPagesAhead } from './fetchPagesAhead'
import { MainTabBar } from './MainTabBar'
import css from './MainTabShell.module.css'
import { type MainTabSpec, mainTabs } from './mainTabs'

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

interface Props {
  tabKey: string | null
  /** The index of a tab in the bar. */
  tab: number | null
}

/** The main page. A tab's page is made on the first visit and stays alive behind the others. */
export default function MainTabShell({ tabKey, tab }: Props) {
  const tabs = mainTabs()
  const current = useWatch(currentMainTabProvider)
  const requested = useWatch(requestedMainTabProvider)
  // A tapped tab is marked at once. Its page, which takes longer, is drawn after that, in small steps.
  const [tapped, setTapped] = useState('')
  const later = useDeferredValue(current)
  const wanted = current === tapped ? later : current
  const code = tabs.find(({ key }) => key === wanted)?.code
  const isShowable = useWatch(codeChanges, () => code?.isShowable ?? false)
  // The old tab stays in sight until the new tab's code has come.
  const [shown, setShown] = useState(wanted)
  const [visited, setVisited] = useState<readonly string[]>([])
  if (isShowable && shown !== wanted) setShown(wanted)
  if (isShowable && !visited.includes(wanted)) setVisited([...visited, wanted])
  useEffect(() => void code?.load(), [code])

  // The tab is changed before the browser paints, or the old tab would flash.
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

  useEffect(fetchPagesAhead, [])
  useEffect(followMainPage, [])

  const tap = (key: string) => {
    if (key !== current) {
      setTapped(key)
      return select(tabs, key)
    }
    const counter = retapCounters.get(key)?.()
    counter?.set(counter.state + 1)
  }

  return (
    <div className={css.shell}>
      <HiddenTitle name={currentEdition().name} />
      {/* The bar comes first for keys and screen readers, though it is seen at the bottom: behind a long list nobody
          would reach it. */}
      <MainTabBar tabs={tabs} selected={current} onTap={tap} />
      <div className={css.tabs}>
        {tabs.map(
          ({ key, code }) =>
            visited.includes(key) && <TabPage key={key} tab={key} code={code} selected={key === shown} />,
        )}
      </div>
    </div>
  )
}

interface TabPageProps {
  tab: string
  code: MainTabSpec['code']
  selected: boolean
}

/** A tab's page, which is not drawn again when other tabs come and go. */
const TabPage = memo(function TabPage({ tab, code, selected }: TabPageProps) {
  return (
    <div className={`${css.tab} ${selected ? '' : css.hidden}`} inert={!selected} data-tab={tab}>
      <TabContext value={selected}>
        <PageErrorBoundary>
          <CodeView code={code} props={noProps} />
        </PageErrorBoundary>
      </TabContext>
    </div>
  )
})
const noProps = {}
