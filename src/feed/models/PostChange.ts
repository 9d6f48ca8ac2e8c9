import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import type { Post } from './Post'

/** What has happened to a post anywhere in the app, after the service has accepted it. */
export type PostChange =
  | { readonly postId: number; readonly deleted: true }
  | { readonly postId: number; readonly deleted: false; readonly hasPraise: boolean }

/** Tells every list and page of posts that is open. */
class PostChangeNotifier extends Notifier<PostChange | null> {
  constructor() {
    super(null)
  }

  publishPraise(hasPraise: boolean, postId: number): void {
    this.publish({ postId, deleted: false, hasPraise })
  }

  publishDeleted(postId: number): void {
    this.publish({ postId, deleted: true })
  }
}

export const postChanges = perUser(() => new PostChangeNotifier())

/** The post after the user's own tap on its heart. */
export const withPraise = (post: Post, hasPraise: boolean): Post =>
  hasPraise === post.hasPraise
    ? post
    : { ...post, hasPraise, praiseNum: post.praiseNum + (hasPraise ? 1 : -1) }

/** The post as it is after the change; the same object when nothing about it is new. */
export function changedPost(post: Post, change: PostChange): Post {
  if (change.deleted || post.postId !== change.postId || post.hasPraise === change.hasPraise) return post
  const changed = withPraise(post, change.hasPraise)
  return { ...changed, praiseNum: Math.max(0, changed.praiseNum) }
}

/** The posts with one of them replaced; the same list when that gives back the same post. */
export function replacePost(
  posts: readonly Post[],
  postId: number,
  replace: (post: Post) => Post,
): readonly Post[] {
  const at = posts.findIndex((post) => post.postId === postId)
  const post = posts[at]
  const replaced = post && replace(post)
  return replaced && replaced !== post ? posts.with(at, replaced) : posts
}

/** The posts as they are after the change; the same list when nothing in it is new. */
export function applyPostChange(posts: readonly Post[], change: PostChange): readonly Post[] {
  if (!change.deleted) return replacePost(posts, change.postId, (post) => changedPost(post, change))
  const at = posts.findIndex(({ postId }) => postId === change.postId)
  return at < 0 ? posts : posts.toSpliced(at, 1)
}
