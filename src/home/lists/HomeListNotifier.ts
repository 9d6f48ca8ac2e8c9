import { readStoredSessionId } from '~/core/KeyValueStore'
import { userTokenProvider } from '~/core/session'
import { log } from '~/platform/log'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import type { PagedData } from '~/ui/lists/PagedListState'
import { homeInfoProvider } from '../info/HomeInfoNotifier'
import { finishGreetings } from '../strikeUp/finishGreetings'
import type { HomeListState, HomeUserCard } from './HomeUserCard'

export type HomeListType = 'recommend' | 'nearby' | 'newUser'

interface HomePeople extends PagedData<HomeUserCard> {
  readonly vertical: boolean | null
  /** How often the list has begun anew. Each time its view goes back to the top. */
  readonly beginnings: number
}

/** A list of people on the home page. */
export class HomeListNotifier extends PagedListNotifier<HomeUserCard, HomePeople> {
  readonly #progress: { beginnings: number; shown: number }

  constructor(
    readonly type: HomeListType,
    request: (offset: number) => Promise<HomeListState>,
    signal: AbortSignal,
    last: HomeListState | null = null,
  ) {
    // `shown` is the beginning of the people in sight: the list may have to begin anew, and not have come to it yet.
    const progress = { count: last?.list.length ?? 0, beginnings: 0, shown: 0 }
    super({
      signal,
      kept: last && { ...last, items: last.list.map(placedFrom(0)), beginnings: 0 },
      // The service may send a person twice on purpose, so a row is known by its place.
      identity: (card) => card.localIndex,
      async fetch(offset, action) {
        if (!userTokenProvider.state || !readStoredSessionId()) throw new Error('未登录')
        log(`开始加载数据: listType=${type}, offset=${offset}`)
        const beginnings = action === 'loadMore' ? progress.shown : progress.beginnings
        const page = await request(offset)
        finishGreetings(page.list)
        const first = action === 'loadMore' ? progress.count : 0
        progress.count = first + page.list.length
        progress.shown = beginnings
        const { hasMore, vertical } = page
        return { items: page.list.map(placedFrom(first)), hasMore, next: page.offset, vertical, beginnings }
      },
      log: {
        loaded: (loaded) => `数据加载完成: listType=${type}, count=${loaded}`,
        failed: `加载数据失败: listType=${type}`,
      },
    })
    this.#progress = progress
  }

  /**
   * Reloads the list, as the user wishes by pulling it down. The entries at the top of the page come along only where
   * they are missing, since a dialog may come with them.
   */
  override refresh(): Promise<void> {
    void homeInfoProvider().loadIfNeeded()
    return this.reloadChanged()
  }

  /** The user scrolls. A new beginning that has failed is given up: it would throw them up. */
  override scrolled(): void {
    if (this.state.failed) this.#progress.beginnings = this.#progress.shown
    super.scrolled()
  }

  /** Loads other people than before, who are shown from the first on. */
  beginAnew(): Promise<void> {
    this.#progress.beginnings++
    return this.renew()
  }

  /** Shows in the list that the user has greeted this person. */
  markStruckUp(userId: number): void {
    this.#updateCard(userId, (card) => ({ ...card, greeted: true, justStruckUp: true }))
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
