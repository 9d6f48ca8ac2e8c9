import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import type { PagedListAction } from '~/ui/lists/PagedListState'
import type { Post } from '../models/Post'
import { applyPostChange, postChanges, replacePost, withPraise } from '../models/PostChange'
import { type PostListPage, postsOf } from '../models/PostListPage'
import { praises } from './praises'

type Fetch = (offset: number, action: PagedListAction) => Promise<PostListPage>

/** A list of posts that loads page by page. */
export class PostList extends PagedListNotifier<Post> {
  /** `last` holds the posts that an earlier run has shown. */
  constructor(signal: AbortSignal, fetch: Fetch, last: PostListPage | null = null) {
    super({
      signal,
      kept: last && { ...last, items: postsOf(last) },
      identity: ({ postId }) => postId,
      async fetch(offset, action) {
        const page = await fetch(offset, action)
        return { items: praises().over(postsOf(page)), hasMore: page.hasMore }
      },
    })
  }

  /** Follows the likes and deletions that other pages make; gives a function that stops it. */
  followChanges(): () => void {
    return postChanges().subscribe((change) => {
      if (change) this.changeItems((posts) => applyPostChange(posts, change))
    })
  }

  /** Likes the post, or takes the like back, after a tap on its heart. */
  readonly togglePraise = (post: Post): Promise<void> =>
    praises().toggle(post, (hasPraise) =>
      this.changeItems((posts) => replacePost(posts, post.postId, (one) => withPraise(one, hasPraise))),
    )
}
