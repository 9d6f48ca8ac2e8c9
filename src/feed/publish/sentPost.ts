import { userIdProvider } from '~/core/session'
import { withLimit } from '~/core/signals'
import { feedApi } from '../feedApi'
import type { Post } from '../models/Post'
import { postChanges } from '../models/PostChange'
import { postsOf } from '../models/PostListPage'
import { publishApi } from './publishApi'
import { failKeyMatches, normalizeMediaKey } from './refusedPictures'

const ANSWER_MS = 10_000

// A post whose request was never answered may be published all the same. No other post has its files.

/** The user's post with this file, if there is one. */
export async function findSentPost(key: string, signal: AbortSignal): Promise<Post | null> {
  const newest = await withLimit(ANSWER_MS, signal, (signal) =>
    publishApi.fetchOwnPosts({ userId: userIdProvider.state ?? 0, offset: 0 }, { signal }),
  )
  const hasFile = ({ picList, videoUrl }: Post) =>
    [videoUrl, ...picList.map(({ pic }) => pic)].some((url) => failKeyMatches(normalizeMediaKey(url), key))
  return postsOf(newest).find(hasFile) ?? null
}

/** The user was told that it had failed, and publishes it anew: the first one goes. */
export async function takeBackSentPost(key: string, signal: AbortSignal): Promise<void> {
  const post = await findSentPost(key, signal)
  if (!post) return
  await feedApi.deletePost({ postId: post.postId }, { signal })
  postChanges().publishDeleted(post.postId)
}
