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

/** The post as it is after the change; the same object when nothing about it is new. */
export function changedPost(post: Post, change: PostChange): Post {
  if (change.deleted || post.postId !== change.postId || post.hasPraise === change.hasPraise) return post
  return withPraise(post, change.hasPraise)
}

/** The like is the user's own, so that it counts one more or one less. */
export const withPraise = (post: Post, hasPraise: boolean): Post =>
  hasPraise === post.hasPraise
    ? post
    : { ...post, hasPraise, praiseNum: Math.max(0, post.praiseNum + (hasPraise ? 1 : -1)) }

/** The posts as they are after the change; the same list when nothing in it is new. */
export function applyPostChange(posts: readonly Post[], change: PostChange): readonly Post[] {
  const at = posts.findIndex(({ postId }) => postId === change.postId)
  const post = posts[at]
  if (!post) return posts
  if (change.deleted) return posts.toSpliced(at, 1)
  const changed = changedPost(post, change)
  return changed === post ? posts : posts.with(at, changed)
}
