import { useEffect } from 'react'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { PagedListView } from '~/ui/lists/PagedListView'
import { StoryHistoryCard } from './StoryHistoryCard'
import { storyList } from './storyLists'
import { useOpenStory } from './useOpenStory'

const history = { kind: 'history', categoryId: 0 } as const
const list = () => storyList(history)

/** All stories that the user has heard. A tap goes on where the user stopped. */
export default function StoryHistoryPage() {
  const open = useOpenStory(history, true)
  // The user may have heard more since the page was last open.
  useEffect(() => void list().reload(), [])
  return (
    <TitledPage grey title="最近在听" clear>
      <PagedListView
        list={list}
        gap={10}
        padding={{ top: 6, side: 14, bottom: 24 }}
        firstLoad={<StatusView kind="loading" message="正在加载历史记录..." />}
        failed="加载历史记录失败"
        empty="还没有听过音频，先去逛逛吧"
      >
        {(item) => <StoryHistoryCard item={item} onTap={() => open(item.audioId)} />}
      </PagedListView>
    </TitledPage>
  )
}
