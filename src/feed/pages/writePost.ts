import { openPublishTrend } from '~/feed/public'
import type { PostList } from '../state/PostList'

/** Lets the user write a post, which then stands at the top of the list. */
export async function writePost(list: PostList, start?: Parameters<typeof openPublishTrend>[0]) {
  if ((await openPublishTrend(start)) === true) await list.reloadChanged()
}
