import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import type { Post } from './Post'

/** A change of a post that the service has accepted, wherever in the app the user has made it. */
export type PostChange =
  | { readonly postId: number; readonly deleted: true }
  | { readonly postId: number; readonly deleted: false; readonly hasPraise: boolean }

/** Tells every open list and page of posts about changes. */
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

/** Gives the post as it is after the user's own tap on its heart. */
export const withPraise = (post: Post, hasPraise: boolean): Post =>
  hasPraise === post.hasPraise
    ? post
    : { ...post, hasPraise, praiseNum: post.praiseNum + (hasPraise ? 1 : -1) }

/** Gives the post as it is after the change; the same object if the change is not about it. */
export function changedPost(post: Post, change: PostChange): Post {
  if (change.deleted || post.postId !== change.postId || post.hasPraise === change.hasPraise) return post
  const changed = withPraise(post, change.hasPraise)
  return { ...changed, praiseNum: Math.max(0, changed.praiseNum) }
}

/** Replaces a post of the list; gives the same list if `replace` gives the same post. */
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

/** Gives the posts as they are after the change; the same list if none has changed. */
export function applyPostChange(posts: readonly Post[], change: PostChange): readonly Post[] {
  if (!change.deleted) return replacePost(posts, change.postId, (post) => changedPost(post, change))
  const at = posts.findIndex(({ postId }) => postId === change.postId)
  return at < 0 ? posts : posts.toSpliced(at, 1)
}
