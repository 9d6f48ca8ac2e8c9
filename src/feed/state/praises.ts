import { perUser } from '~/core/userScope'
import { tellFailure } from '~/ui/feedback/errors'
import { feedApi } from '../feedApi'
import type { Post } from '../models/Post'
import { postChanges, withPraise } from '../models/PostChange'

/** Shows whether the post is liked, in the list or page where the user has tapped. */
type Show = (hasPraise: boolean) => void

interface Taps {
  /** Whether the user likes the post, after their last tap. */
  wanted: boolean
  /** Whether the post is liked as far as the service has confirmed. */
  confirmed: boolean
  count: number
  readonly shows: Set<Show>
}

/**
 * The likes that are on their way to the service. The tapped list shows a like at once; all other places follow when
 * the service has accepted it. The requests for a post are sent one after the other, so that the last tap wins.
 */
class Praises {
  readonly #taps = new Map<number, Taps>()

  constructor(private readonly signal: AbortSignal) {}

  /** Likes a post, or takes the like back. Resolves when the service has answered. */
  async toggle({ postId, hasPraise }: Post, show: Show): Promise<void> {
    const running = this.#taps.get(postId)
    const taps = running ?? { wanted: hasPraise, confirmed: hasPraise, count: 0, shows: new Set() }
    taps.wanted = !hasPraise
    taps.count++
    taps.shows.add(show)
    show(taps.wanted)
    if (running) return
    this.#taps.set(postId, taps)
    await this.#send(postId, taps)
    this.#taps.delete(postId)
  }

  /** Gives newly loaded posts with the likes that are still on their way. */
  over(posts: readonly Post[]): readonly Post[] {
    if (this.#taps.size === 0) return posts
    return posts.map((post) => withPraise(post, this.#taps.get(post.postId)?.wanted ?? post.hasPraise))
  }

  async #send(postId: number, taps: Taps): Promise<void> {
    for (;;) {
      const { wanted, count } = taps
      try {
        await (wanted ? feedApi.postPraise : feedApi.cancelPraisePost)({ postId }, { signal: this.signal })
        if (this.signal.aborted) return
        taps.confirmed = wanted
        if (taps.wanted !== wanted) continue
        return postChanges().publishPraise(wanted, postId)
      } catch (error) {
        if (this.signal.aborted) return
        if (taps.count !== count) continue
        tellFailure(error)
        taps.wanted = taps.confirmed
        for (const show of taps.shows) show(taps.confirmed)
        return
      }
    }
  }
}

export const praises = perUser((signal) => new Praises(signal))
