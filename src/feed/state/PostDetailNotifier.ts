import { Notifier } from '~/core/Notifier'
import { ApiError } from '~/net/ApiError'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { feedApi } from '../feedApi'
import type { Post } from '../models/Post'
import { changedPost, type PostChange, postChanges, withPraise } from '../models/PostChange'
import { praises } from './praises'

interface PostDetailState {
  readonly post: Post | null
  /** "missing" when the service has said that there is no such post; "failed" when the service couldn't be asked. */
  readonly phase: 'loading' | 'loaded' | 'missing' | 'failed'
  /** The reason why the service couldn't be asked, in the phase "failed". */
  readonly error?: unknown
}

const NOT_LOADED = '动态详情加载失败'

/** The post of a detail page. Shows the post as the list has it until the service has sent it anew. */
export class PostDetailNotifier extends Notifier<PostDetailState> {
  /** Changes of the post since its load began; the service's answer may be older than these. */
  #changes: PostChange[] = []

  constructor(
    private readonly postId: number,
    post: Post | null,
    private readonly signal: AbortSignal,
  ) {
    super({ post, phase: 'loading' })
  }

  async load(): Promise<void> {
    this.patch({ phase: 'loading' })
    this.#changes = []
    try {
      const { post } = await feedApi.fetchPostDetail({ postId: this.postId }, { signal: this.signal })
      if (this.signal.aborted) return
      if (post && post.postId !== 0) {
        const [shown = post] = praises().over([this.#changes.reduce(changedPost, post)])
        return this.publish({ post: shown, phase: 'loaded' })
      }
      this.patch({ phase: 'missing' })
      showToast(NOT_LOADED)
    } catch (error) {
      if (this.signal.aborted) return
      const phase = error instanceof ApiError ? 'missing' : 'failed'
      this.patch({ phase, error })
      // A page without a post says by itself that the service couldn't be asked, and goes on asking.
      if (this.state.post || phase === 'missing') tellFailure(error, NOT_LOADED)
    }
  }

  /** Follows the changes that other pages make; gives a function that stops it. */
  followChanges(): () => void {
    return postChanges().subscribe((change) => {
      if (!change) return
      this.#changes.push(change)
      this.#show((post) => changedPost(post, change))
    })
  }

  async togglePraise(): Promise<void> {
    const { post } = this.state
    if (post) await praises().toggle(post, (hasPraise) => this.#show((one) => withPraise(one, hasPraise)))
  }

  #show(change: (post: Post) => Post): void {
    const { post } = this.state
    const changed = post && change(post)
    if (changed !== post && !this.signal.aborted) this.patch({ post: changed })
  }
}
