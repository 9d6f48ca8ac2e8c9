import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { homeApi } from '../homeApi'
import { HomeListState, type HomeUserCard } from './HomeUserCard'

/** What stands around the people; it comes with the first page. */
type RecommendStripFrame = Pick<
  HomeListState,
  'adList' | 'onRecommend' | 'onRecommendText' | 'headRealPeople' | 'realName'
>

/** The people whom the service recommends for video dating, each of them once. */
class RecommendStripNotifier extends PagedListNotifier<HomeUserCard> {
  readonly frame: Value<RecommendStripFrame>

  constructor(signal: AbortSignal) {
    const frame = new Value<RecommendStripFrame>(HomeListState.make({}))
    super({
      signal,
      identity: ({ userId }) => userId,
      // The service also counts whom it sends twice.
      offset: 'page',
      async fetch(offset, action, ended) {
        const page = await homeApi.requestHomeRecommend({ offset }, { signal: ended })
        if (action !== 'loadMore' && !ended.aborted) frame.set(page)
        return { items: page.list, hasMore: page.hasMore, offset: offset + page.list.length }
      },
    })
    this.frame = frame
  }
}

export const recommendStripProvider = perUser((signal) => new RecommendStripNotifier(signal))
