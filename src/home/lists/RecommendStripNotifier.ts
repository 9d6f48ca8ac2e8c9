import { usedFreeMinute } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { homeApi } from '../homeApi'
import { finishGreetings } from '../strikeUp/finishGreetings'
import { HomeListState, type HomeUserCard } from './HomeUserCard'

/** What stands around the people; the service sends it with the first page. */
interface RecommendStripFrame
  extends Pick<HomeListState, 'onRecommend' | 'onRecommendText' | 'headRealPeople' | 'realName'> {
  readonly adList: readonly AdItem[]
}

/** The people whom the service recommends for video dating, each of them once. */
class RecommendStripNotifier extends PagedListNotifier<HomeUserCard> {
  readonly frame: Value<RecommendStripFrame>

  constructor(signal: AbortSignal) {
    const frame = new Value<RecommendStripFrame>({ ...HomeListState.make({}), adList: [] })
    super({
      signal,
      identity: ({ userId }) => userId,
      async fetch(offset, action) {
        const { list, hasMore, adList, ...bar } = await homeApi.requestHomeRecommend({ offset }, { signal })
        finishGreetings(list)
        if (action !== 'loadMore') frame.set({ ...bar, adList: adList.map(AdItem.read) })
        return { items: list, hasMore }
      },
    })
    this.frame = frame
    const takeOffer = (used: { of: number } | null) =>
      this.updateItems((card) => (card.userId === used?.of ? { ...card, freeTime: false } : card))
    usedFreeMinute.subscribe(takeOffer, { signal })
  }
}

export const recommendStripProvider = perUser((signal) => new RecommendStripNotifier(signal))
