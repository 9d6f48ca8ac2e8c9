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

/** A post that was sent but has got no answer: it may be public all the same. */
export interface SentPost {
  /** The storage key of the post's first file, which no other post has. */
  readonly id: string
  /** The local path of the same file. A form with this file is still about the same post. */
  readonly path: string
  /** What the form had in it, by `tellForm`. */
  readonly form: string
}

/** Tells a form's words and files: another text means that the user has changed them. */
export const tellForm = (form: Pick<PublishForm, 'content' | 'images' | 'film'>): string =>
  JSON.stringify([form.content.trim(), ...pathsOf(form)])

const kept = new KeptList('sent_posts', '动态发布记录保存失败')

export const sentPosts = {
  /** Gives the unanswered posts of the logged-in user. */
  all: (): SentPost[] =>
    kept.entries
      .filter(({ userId }) => userId === userIdProvider.state)
      .map(({ id, path, form }) => ({
        id: parseString(id),
        path: parseString(path),
        form: parseString(form),
      })),
  of: (form: Pick<PublishForm, 'images' | 'film'>): SentPost[] =>
    sentPosts.all().filter(({ path }) => pathsOf(form).includes(path)),
  add: (post: SentPost) => kept.add({ ...post, userId: userIdProvider.state }),
  remove: ({ id }: SentPost) => kept.remove(id),
}

/** Thrown when neither the post's answer nor the later question about the post has got through. */
export class UnknownOutcomeError extends Error {
  override message = '网络异常，暂时无法确认动态是否已发布'
}

/** Looks for a sent post among the user's public posts; null when it isn't there. */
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

/** Deletes a sent post if it is public, because the user publishes the same form anew. */
export async function takeBackSentPost(sent: SentPost, signal: AbortSignal): Promise<void> {
  const post = await findSentPost(sent, signal)
  if (post) await deletePost(post.postId)
  await sentPosts.remove(sent)
}
