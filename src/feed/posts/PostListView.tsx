import { type ReactNode, useMemo, useRef, useState } from 'react'
import { moments } from '~/core/moments'
import { userIdProvider } from '~/core/session'
import { PagedListView } from '~/ui/lists/PagedListView'
import { ScrollSpeed, ScrollSpeedContext } from '~/ui/lists/ScrollSpeed'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { AutoplayArea } from '../autoplay/AutoplayArea'
import { middlePost } from '../autoplay/rules'
import type { PostList } from '../state/PostList'
import { GroupEntryRow } from './GroupEntryRow'
import { PostItem } from './PostItem'

interface Props {
  list: PostList | (() => PostList)
  /** False while another tab of the page is selected. */
  selected?: boolean
  /** Shows the days of the posts, which are all by one person. */
  isDated?: boolean
  /** Whether circles stand among the posts, in place of posts that have a `fixGroup`. */
  hasCircles?: boolean
  header?: ReactNode
  empty: ReactNode
  /** Shown when the first load has failed. */
  failed: string
  end: string
  /** The last row while the next page loads. */
  loadingMore?: ReactNode
  /** Free space below the last row, in px. */
  bottom: number
  onScroll?: (offset: number) => void
}

/** The list of posts for all pages: the tabs of the post square, a circle, one person's posts. */
export function PostListView({ list, selected, isDated, hasCircles, bottom, onScroll, ...view }: Props) {
  const posts = useWatch(list, (state) => state.items)
  const me = useWatch(userIdProvider)
  const source = typeof list === 'function' ? list() : list
  const films = useMemo(() => posts.map(({ postId, videoUrl }) => (videoUrl ? postId : null)), [posts])
  const [speed] = useState(() => new ScrollSpeed())
  const place = useRef(0)
  const scrolled = (offset: number) => {
    place.current = offset
    speed.scrolledTo(offset)
    onScroll?.(offset)
  }
  // Whoever reads further down goes on there.
  useMoments([moments.userBackLater], () => place.current === 0 && source.renew())
  return (
    <ScrollSpeedContext value={speed}>
      <AutoplayArea films={films} rule={middlePost} selected={selected}>
        <PagedListView
          {...view}
          list={list}
          onScroll={scrolled}
          padding={{ bottom: `calc(${bottom}px + var(--safe-bottom))` }}
        >
          {(post, index) => {
            const { fixGroup } = post
            if (hasCircles && fixGroup && fixGroup.groupId > 0) return <GroupEntryRow group={fixGroup} />
            return (
              <PostItem
                post={post}
                position={index}
                isDated={isDated}
                hasChat={post.userId !== me}
                onLike={source.togglePraise}
              />
            )
          }}
        </PagedListView>
      </AutoplayArea>
    </ScrollSpeedContext>
  )
}
