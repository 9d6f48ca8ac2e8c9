import { lastSeen } from '~/core/lastSeen'
import { followFirstRows } from '~/ui/lists/followFirstRows'
import { PostListPage } from '../models/PostListPage'
import type { PostList } from './PostList'

/** More than fit on a screen. */
const MOST = 6

/** What stands around the posts of the square. */
type Around = Pick<PostListPage, 'adList' | 'groupList' | 'overflowGroup'>

/** The top of the square as the last run has shown it. */
export const lastPosts = lastSeen('last_posts', PostListPage)

/** Keeps the first posts of a list for the next start, with what the user has done to them. */
export function keepLastPosts(list: PostList, around: () => Around): void {
  followFirstRows(list, MOST, (postList) =>
    // The offset stays 0: after a failed refresh the next page is the service's first.
    lastPosts.keep(PostListPage.make({ postList, hasMore: true, ...around() })),
  )
}
