import { readStoredSessionId } from '~/core/KeyValueStore'
import { userTokenProvider } from '~/core/session'
import { log } from '~/platform/log'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import type { PagedData, PagedListAction } from '~/ui/lists/PagedListState'
import { homeInfoProvider } from '../info/HomeInfoNotifier'
import type { LocationFix } from '../location/LocationService'
import { finishGreetings } from '../strikeUp/finishGreetings'
import { writtenTo } from '../strikeUp/writtenTo'
import { type HomeListState, type HomeUserCard, isCompanion } from './HomeUserCard'

export type HomeListType = 'recommend' | 'nearby' | 'newUser'

/** A page of people, and the position for which it was loaded, if it needs one. */
type HomePage = HomeListState & { readonly fix?: LocationFix | null }

type HomePeople = PagedData<HomeUserCard> & Pick<HomePage, 'vertical' | 'fix'>

/** A list of people on the home page. */
export class HomeListNotifier extends PagedListNotifier<HomeUserCard, HomePeople> {
  constructor(
    readonly type: HomeListType,
    request: (offset: number, action: PagedListAction) => Promise<HomePage>,
    signal: AbortSignal,
    last: HomeListState | null = null,
  ) {
    super({
      signal,
      kept: last && { ...last, items: last.list.map(placedFrom(0)), beginnings: 0 },
      // The service may send a person twice on purpose, so a row is known by its place.
      identity: ({ localIndex }) => `place ${localIndex}`,
      fetch: async (offset, action) => {
        if (!userTokenProvider.state || !readStoredSessionId()) throw new Error('未登录')
        log(`开始加载数据: listType=${type}, offset=${offset}`)
        const { list, offset: next, hasMore, vertical, fix } = await request(offset, action)
        finishGreetings(list)
        const people = list.map((card) => (writtenTo().has(card.userId) ? { ...card, greeted: true } : card))
        const items = people.map(placedFrom(action === 'loadMore' ? this.state.items.length : 0))
        return { items, hasMore, next, vertical, fix }
      },
      log: {
        loaded: (loaded) => `数据加载完成: listType=${type}, count=${loaded}`,
        failed: `加载数据失败: listType=${type}`,
      },
    })
  }

  /**
   * Reloads the list, as the user wishes by pulling it down. The entries at the top of the page come along only where
   * they are missing, since a dialog may come with them.
   */
  override refresh(): Promise<void> {
    void homeInfoProvider().loadIfNeeded()
    return this.reloadChanged()
  }

  /** Shows in the list that the user has greeted this person, unless it does so already. */
  markStruckUp(userId: number): void {
    this.#updateCard(userId, (card) =>
      card.greeted || isCompanion(card) ? card : { ...card, greeted: true, justStruckUp: true },
    )
  }

  /** Marks the greeting's animation as played. */
  clearJustStruckUp(userId: number): void {
    this.#updateCard(userId, (card) => ({ ...card, justStruckUp: false }))
  }

  #updateCard(userId: number, update: (card: HomeUserCard) => HomeUserCard): void {
    this.updateItems((card) => (card.userId === userId ? update(card) : card))
  }
}

const placedFrom = (first: number) => (card: HomeUserCard, index: number) => ({
  ...card,
  localIndex: first + index,
})
