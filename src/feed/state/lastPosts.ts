import { lastSeen } from '~/core/lastSeen'
import { followFirstRows } from '~/ui/lists/followFirstRows'
import { PostListPage } from '../models/PostListPage'
import type { PostList } from './PostList'

/** How many posts are kept; more than fit on a screen. */
const MOST = 6

/** What surrounds the posts of the square. */
type Around = Pick<PostListPage, 'adList' | 'groupList' | 'overflowGroup'>

/** The first posts of the square, as the last run has shown them. */
export const lastPosts = lastSeen('last_posts', PostListPage)

/** Keeps the first posts of a list for the next start, including the user's likes and deletions. */
export function keepLastPosts(list: PostList, around: () => Around): void {
  followFirstRows(list, MOST, (postList) =>
    // The kept page has the offset 0, so that after a failed refresh the next page is the service's first.
    lastPosts.keep(PostListPage.make({ postList, hasMore: true, ...around() })),
  )
}
