import { useCallback } from 'react'
import { StatusView } from '~/ui/feedback/StatusView'
import { PagedListView } from '~/ui/lists/PagedListView'
import { useWatch } from '~/ui/useWatch'
import { recentStoriesProvider } from './AudioPlayerNotifier'
import { RecentStoryStrip } from './RecentStoryStrip'
import type { StoryItem } from './StoryItem'
import { StorySectionHeader } from './StorySectionHeader'
import { StoryWorkCard } from './StoryWorkCard'
import type { StoryCategory } from './storyHome'
import { storyList } from './storyLists'
import { useOpenStory } from './useOpenStory'

const RECENT = 5

/** Joins the recent stories of this run of the app, which come first, with the older ones from the service. */
export function mergeRecent(local: readonly StoryItem[], sent: readonly StoryItem[]): readonly StoryItem[] {
  if (local.length === 0) return sent
  const heard = new Set(local.map(({ audioId }) => audioId))
  return [...local, ...sent.filter(({ audioId }) => !heard.has(audioId))].slice(0, RECENT)
}

/** The stories of a tab. */
export function StoryWorksList({ category }: { category: StoryCategory }) {
  const { kind, categoryId } = category
  const list = useCallback(() => storyList({ kind, categoryId }), [kind, categoryId])
  const open = useOpenStory(category, false)
  const liked = kind === 'liked'
  const heard = useWatch(recentStoriesProvider)
  const sent = useWatch(list, ({ data }) => data?.recent)
  const recent = kind === 'recommend' && sent ? mergeRecent(heard, sent) : []
  const header = recent.length > 0 && (
    <>
      <RecentStoryStrip stories={recent} />
      <StorySectionHeader title="大家都爱听" />
    </>
  )
  const emptyText = liked ? '你还没有喜欢的音频作品' : '这里还没有音频作品，稍后再来看看吧'
  return (
    <PagedListView
      list={list}
      header={header}
      padding={{ top: recent.length > 0 ? 0 : 6, bottom: 24 }}
      firstLoad={<StatusView kind="loading" message="正在加载音频列表..." />}
      failed="列表加载失败"
      empty={header ? null : emptyText}
    >
      {(item) => <StoryWorkCard item={item} showProgress={liked} onTap={() => open(item.audioId)} />}
    </PagedListView>
  )
}
