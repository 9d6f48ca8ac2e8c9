import { parseString } from '~/core/json'
import { KeptList } from '~/core/KeptList'
import { userIdProvider } from '~/core/session'
import { withLimit } from '~/core/signals'
import type { Post } from '../models/Post'
import { postsOf } from '../models/PostListPage'
import { deletePost } from '../state/deletePost'
import { type PublishForm, pathsOf } from './PublishForm'
import { publishApi } from './publishApi'
import { failKeyMatches, normalizeMediaKey } from './refusedPictures'

const ANSWER_MS = 10_000

/** A post whose request went out and has not been answered: it may be public all the same. */
export interface SentPost {
  /** The key of its first file. No other post has it. */
  readonly id: string
  /** A form that has this file on the device is still about the same post. */
  readonly path: string
}

const kept = new KeptList('sent_posts', '动态发布记录保存失败')

export const sentPosts = {
  /** Of the present user. */
  all: (): SentPost[] =>
    kept.entries
      .filter(({ userId }) => userId === userIdProvider.state)
      .map(({ id, path }) => ({ id: parseString(id), path: parseString(path) })),
  of: (form: Pick<PublishForm, 'images' | 'film'>): SentPost[] =>
    sentPosts.all().filter(({ path }) => pathsOf(form).includes(path)),
  add: (post: SentPost) => kept.add({ ...post, userId: userIdProvider.state }),
  remove: ({ id }: SentPost) => kept.remove(id),
}

/** Neither the post's answer nor the question for it has got through. */
export class UnknownOutcomeError extends Error {
  override message = '网络异常，暂时无法确认动态是否已发布'
}

/** The post, if it is public. */
export async function findSentPost({ id }: SentPost, signal: AbortSignal): Promise<Post | null> {
  const asked = withLimit(ANSWER_MS, signal, (signal) =>
    publishApi.fetchOwnPosts({ userId: userIdProvider.state ?? 0, offset: 0 }, { signal }),
  )
  const newest = await asked.catch((cause) => {
    signal.throwIfAborted()
    throw new UnknownOutcomeError(undefined, { cause })
  })
  const hasFile = ({ picList, videoUrl, videoCover }: Post) =>
    [videoUrl, videoCover, ...picList.map(({ pic }) => pic)].some((url) =>
      failKeyMatches(normalizeMediaKey(url), id),
    )
  return postsOf(newest).find(hasFile) ?? null
}

/** The user goes on with the form and publishes it anew: the first post goes. */
export async function takeBackSentPost(sent: SentPost, signal: AbortSignal): Promise<void> {
  const post = await findSentPost(sent, signal)
  if (post) await deletePost(post.postId)
  await sentPosts.remove(sent)
}
