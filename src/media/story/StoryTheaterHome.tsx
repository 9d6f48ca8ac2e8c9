import { useEffect, useState } from 'react'
import { TabBar } from '~/ui/controls/TabBar'
import { TabPager } from '~/ui/controls/TabPager'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import css from './StoryTheaterHome.module.css'
import { StoryWorksList } from './StoryWorksList'
import { type StoryHomeInfo, storyHomeInfoProvider } from './storyHome'

interface Props {
  /** Whether the heading "音频" is shown. */
  showTitleHeader: boolean
  /** Whether the view has a background of its own and keeps clear of the phone's status bar. */
  ownBackground: boolean
}

/** The stories in tabs by category, and those that the user has heard lately. */
export function StoryTheaterHome({ showTitleHeader, ownBackground }: Props) {
  const info = useWatch(storyHomeInfoProvider)
  useEffect(() => void storyHomeInfoProvider().loadIfNeeded(), [])
  return (
    <div className={`${css.home} ${ownBackground ? css.ground : ''}`}>
      {showTitleHeader && <h1 className={css.title}>音频</h1>}
      {info.phase === 'data' && <Tabs info={info.data} />}
      {info.phase === 'error' && (
        <StatusView kind="error" error={info.error} onButton={() => storyHomeInfoProvider().refresh()} />
      )}
      {(info.phase === 'idle' || info.phase === 'loading') && (
        <StatusView kind="loading" message="正在加载音频..." />
      )}
    </div>
  )
}

function Tabs({ info: { tabs, defaultTab } }: { info: StoryHomeInfo }) {
  const [selected, setSelected] = useState(() => Math.min(Math.max(defaultTab, 0), tabs.length - 1))
  return (
    <>
      <TabBar
        className={css.tabs}
        label="音频分类"
        tabs={tabs.map(({ name }) => name)}
        selected={selected}
        onSelect={setSelected}
      />
      <TabPager
        selected={selected}
        onSelect={setSelected}
        pages={tabs.map((category) => () => <StoryWorksList category={category} />)}
      />
    </>
  )
}
