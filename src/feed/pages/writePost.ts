import { openPublishTrend } from '~/feed/public'
import type { PostList } from '../state/PostList'

/** Opens the page for a new post. Once the post is published, loads the list anew, which then begins with it. */
export async function writePost(list: PostList, start?: Parameters<typeof openPublishTrend>[0]) {
  if ((await openPublishTrend(start)) === true) await list.reloadChanged()
}
