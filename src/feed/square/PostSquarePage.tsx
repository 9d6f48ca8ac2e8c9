import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { shell } from '~/core/shell'
import { openPublishTrend } from '~/feed/public'
import { useRequestedSubTab } from '~/navigation/useRequestedSubTab'
import { HiddenTitle } from '~/ui/controls/HiddenTitle'
import { TabPager } from '~/ui/controls/TabPager'
import { Asset } from '~/ui/pictures/Asset'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { postSquare } from '../state/PostSquareNotifier'
import css from './PostSquarePage.module.css'
import { OverflowGroupEntry, PublishBarButton, PublishPillButton } from './PublishButtons'
import { SquareTabView } from './SquareTabView'
import { squareLook } from './squareLook'

const keys = ['hot', 'latest', 'friends'] as const
const labels = ['热门', '最新', '好友']
const publish = () => void openPublishTrend()

interface Props {
  /** Whether the square is a page of its own, not a main tab. */
  hasBack?: boolean
}

/** The post square, which is also the main tab "动态": popular posts, the latest ones, and those of close friends. */
export default function PostSquarePage({ hasBack = false }: Props) {
  const [selected, setSelected] = useState(0)
  const overflowGroup = useWatch(postSquare, (state) => state.overflowGroup)
  const { hasPublishBar, entry, Tabs, asked } = squareLook()
  useRequestedSubTab(asked, keys, setSelected)
  useEffect(() => void postSquare().loadGroupChoices(), [])
  useMoments([moments.networkBack], () => postSquare().loadGroupChoices())
  return (
    <div className={css.page} data-alone={hasBack}>
      <HiddenTitle name="动态" />
      <header className={css.top}>
        {hasBack && (
          <button type="button" className={css.back} aria-label="返回" onClick={shell.goBack}>
            <Asset name="assets/images/common/icon_back_black_01.png" width={24} height={24} />
          </button>
        )}
        <Tabs tabs={labels} selected={selected} onSelect={setSelected} label="动态" />
        <PublishPillButton onTap={publish} />
      </header>
      <TabPager
        selected={selected}
        onSelect={setSelected}
        pages={keys.map((tab, index) => () => <SquareTabView tab={tab} selected={index === selected} />)}
      />
      {overflowGroup && entry.tabs.includes(keys[selected] ?? '') && (
        <div className={css.entry} style={{ bottom: entry.bottom }}>
          <OverflowGroupEntry group={overflowGroup} onTap={() => void openPublishTrend(overflowGroup)} />
        </div>
      )}
      {hasPublishBar && (
        <div className={css.publish}>
          <PublishBarButton onTap={publish} />
        </div>
      )}
    </div>
  )
}
