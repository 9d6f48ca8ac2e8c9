import { Value } from '~/core/Notifier'
import { feedApi } from '../feedApi'
import type { GroupDetail } from '../models/PostGroup'
import { PostList } from './PostList'

/** The posts of a circle, and the circle itself, which is loaded with their first page. */
export function circlePosts(groupId: number, signal: AbortSignal) {
  const group = new Value<GroupDetail | null>(null)
  const list = new PostList(signal, async (offset, action) => {
    const page = feedApi.fetchGroupPostList({ groupId, offset }, { signal })
    if (action === 'loadMore') return page
    const [posts, detail] = await Promise.all([page, feedApi.fetchGroupDetail({ groupId }, { signal })])
    group.set(detail)
    return posts
  })
  return { list, group }
}

export const userPosts = (userId: number, signal: AbortSignal): PostList =>
  new PostList(signal, (offset) => feedApi.fetchUserPostList({ userId, offset }, { signal }))
