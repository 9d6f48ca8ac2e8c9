import { useEffect, useState } from 'react'
import { openPublishTrend } from '~/feed/public'
import { useRequestedSubTab } from '~/navigation/useRequestedSubTab'
import { TabBar } from '~/ui/controls/TabBar'
import { TabPager } from '~/ui/controls/TabPager'
import { useWatch } from '~/ui/useWatch'
import { postSquare } from '../state/PostSquareNotifier'
import css from './PostSquarePage.module.css'
import { OverflowGroupEntry, PublishBarButton, PublishPillButton } from './PublishButtons'
import { SquareTabView } from './SquareTabView'

const keys = ['hot', 'latest', 'friends'] as const
const labels = ['热门', '最新', '好友']
const publish = () => void openPublishTrend()

/** The main tab "动态": what is hot, new, and from friends. */
export default function PostSquarePage() {
  const [selected, setSelected] = useState(0)
  const overflowGroup = useWatch(postSquare, (state) => state.overflowGroup)
  useRequestedSubTab('dynamic', keys, setSelected)
  useEffect(
    () =>
      void postSquare()
        .loadGroupChoices()
        .catch(() => {}),
    [],
  )
  return (
    <div className={css.page}>
      <header className={css.top}>
        <TabBar tabs={labels} selected={selected} onSelect={setSelected} label="动态" />
        <PublishPillButton onTap={publish} />
      </header>
      <TabPager
        selected={selected}
        onSelect={setSelected}
        pages={keys.map((tab, index) => () => <SquareTabView tab={tab} selected={index === selected} />)}
      />
      {overflowGroup && (
        <div className={css.entry}>
          <OverflowGroupEntry group={overflowGroup} onTap={() => void openPublishTrend(overflowGroup)} />
        </div>
      )}
      <div className={css.publish}>
        <PublishBarButton onTap={publish} />
      </div>
    </div>
  )
}
