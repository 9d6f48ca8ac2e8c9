import { useState } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { usePageLoad } from '~/navigation/usePageLoad'
import { TabBar } from '~/ui/controls/TabBar'
import { TabPager } from '~/ui/controls/TabPager'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { profileApi } from '../profileApi'
import css from './LevelPage.module.css'
import { LevelView } from './LevelView'

/** The page with the user's two levels: for coins spent, and for income earned. */
export default function LevelPage() {
  const [state, levels] = usePageLoad((page) => {
    const load = (signal: AbortSignal) => {
      const level = (levelType: 'User' | 'Charm') => profileApi.requestLevelInfo({ levelType }, { signal })
      return Promise.all([level('User'), level('Charm')])
    }
    return new AsyncNotifier(load, page)
  })
  const [selected, select] = useState(0)
  const [wealth, charm] = state.data ?? []
  return (
    <TitledPage
      grey
      clear
      title={
        <TabBar className={css.tabs} tabs={['财富等级', '魅力等级']} selected={selected} onSelect={select} />
      }
    >
      {wealth && charm ? (
        <TabPager
          selected={selected}
          onSelect={select}
          pages={[
            () => <LevelView kind="wealth" info={wealth} />,
            () => <LevelView kind="charm" info={charm} />,
          ]}
        />
      ) : state.phase === 'error' ? (
        <StatusView kind="empty" message="暂无数据" buttonText="重新加载" onButton={() => levels.refresh()} />
      ) : (
        <StatusView kind="loading" message="加载中.." />
      )}
    </TitledPage>
  )
}
