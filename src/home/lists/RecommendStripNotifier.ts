import { usedFreeMinute } from '~/core/appState'
import { perUser } from '~/core/userScope'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import type { PagedData } from '~/ui/lists/PagedListState'
import { homeApi } from '../homeApi'
import { finishGreetings } from '../strikeUp/finishGreetings'
import type { HomeListState, HomeUserCard } from './HomeUserCard'

/** What stands around the people; the service sends it with the first page. */
export interface RecommendStripFrame
  extends Pick<HomeListState, 'onRecommend' | 'onRecommendText' | 'headRealPeople' | 'realName'> {
  readonly adList: readonly AdItem[]
}

interface RecommendedPeople extends PagedData<HomeUserCard> {
  readonly frame: RecommendStripFrame | undefined
}

/** The people whom the service recommends for video dating, each of them once. */
class RecommendStripNotifier extends PagedListNotifier<HomeUserCard, RecommendedPeople> {
  constructor(signal: AbortSignal) {
    super({
      signal,
      identity: ({ userId }) => userId,
      fetch: async (offset, action) => {
        const { list, hasMore, adList, ...bar } = await homeApi.requestHomeRecommend({ offset }, { signal })
        finishGreetings(list)
        const isFirst = action !== 'loadMore'
        const frame = isFirst ? { ...bar, adList: adList.map(AdItem.read) } : this.state.data?.frame
        return { items: list, hasMore, frame }
      },
    })
    const takeOffer = (used: { of: number } | null) =>
      this.updateItems((card) => (card.userId === used?.of ? { ...card, freeTime: false } : card))
    usedFreeMinute.subscribe(takeOffer, { signal })
  }
}

export const recommendStripProvider = perUser((signal) => new RecommendStripNotifier(signal))
