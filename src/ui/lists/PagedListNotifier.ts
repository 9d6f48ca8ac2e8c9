import { Notifier } from '~/core/Notifier'
import { log } from '~/platform/log'
import {
  type PagedData,
  type PagedListAction,
  type PagedListState,
  pagedListState,
  whileLoading,
  withRows,
} from './PagedListState'

export interface PagedListOptions<T, D extends PagedData<T>> {
  /** Gets one page. The offset is 0 for the first. */
  fetch(offset: number, action: PagedListAction, signal: AbortSignal): Promise<D>
  /** The end of whoever owns the list: the login session or a page. */
  signal: AbortSignal
  /**
   * "count": the offset is the number of rows loaded so far, whatever the server says. "page": the one that
   * comes with each page, such as the time of its last message.
   */
  offset?: 'count' | 'page'
  /** What tells two items apart, such as an id. */
  identity(item: T): unknown
  /** What an earlier run has shown: stands there until the first load has brought newer rows. */
  kept?: D | null
  /** Texts of the log. */
  log?: { loaded: (count: number, action: PagedListAction) => string; failed: string }
}

type Change<T> = (items: readonly T[]) => readonly T[]

/**
 * Holds a list that loads page by page: one load at a time, old rows stay on a failure, and rows that are
 * removed or added while a load runs stay so when it ends.
 *
 *     export const callRecords = perUser((signal) =>
 *       new PagedListNotifier({ signal, fetch: (offset) => CallApi.list({ offset }), identity: (call) => call.id }))
 */
export class PagedListNotifier<T, D extends PagedData<T> = PagedData<T>> extends Notifier<
  PagedListState<T, D>
> {
  readonly #options: PagedListOptions<T, D>
  /** What was done to the rows since the running load began. */
  #changes: Change<T>[] = []
  #running: Promise<void> = Promise.resolve()

  constructor(options: PagedListOptions<T, D>) {
    super(pagedListState<T, D>(options.kept ?? null, { action: null }))
    this.#options = options
  }

  get identity(): (item: T) => unknown {
    return this.#options.identity
  }

  /** Ends when the load has, or the one under way, beside which no other begins. A failure shows in the state only. */
  load(action: PagedListAction = 'initial'): Promise<void> {
    const { isBusy, canLoadMore } = this.state
    if (!this.#options.signal.aborted && !isBusy && (action !== 'loadMore' || canLoadMore))
      this.#running = this.#run(action)
    return this.#running
  }

  async #run(action: PagedListAction): Promise<void> {
    const { state } = this
    const { fetch, signal, log: texts } = this.#options
    this.#changes = []
    this.publish(whileLoading(state, action))
    try {
      const page = await fetch(action === 'loadMore' ? state.offset : 0, action, signal)
      if (signal.aborted) return
      this.publish(pagedListState<T, D>(this.#join(page, action), { action }))
      log(texts?.loaded(page.items.length, action) ?? `List loaded: ${page.items.length}, ${action}`)
    } catch (error) {
      if (signal.aborted) return
      const kept = state.data ? this.#changes.reduce(this.#changed, state.data) : this.state.data
      this.publish(pagedListState<T, D>(kept, { action, failed: true, error }))
      log.error(`${texts?.failed ?? 'List failed'}: ${error}`, error)
    }
  }

  refresh(): Promise<void> {
    return this.load('refresh')
  }

  loadMore(): Promise<void> {
    return this.load('loadMore')
  }

  /** Loads from the start. Waits for a load under way, whose answer may be older than the reason for this one. */
  async reloadChanged(): Promise<void> {
    if (this.state.isBusy) await this.#running
    await this.load('refresh')
  }

  /** For a list that comes into sight again. */
  reload(): Promise<void> {
    return this.load(this.state.data ? 'refresh' : 'initial')
  }

  /** Takes out rows that the server has deleted. */
  removeItems(matches: (item: T) => boolean): void {
    this.#change((items) => items.filter((item) => !matches(item)))
  }

  /** Puts a new row on top, unless it is there already. */
  prependItem(item: T): void {
    const { identity } = this.#options
    const has = (items: readonly T[]) => items.some((one) => identity(one) === identity(item))
    if (!has(this.state.items)) this.#change((items) => (has(items) ? items : [item, ...items]))
  }

  /** Replaces rows in their places. */
  updateItems(update: (item: T) => T): void {
    this.#change((items) => items.map(update))
  }

  /** Any other change. It also runs over the rows of a load under way, and gives back a list as it came to keep it. */
  changeItems(change: Change<T>): void {
    this.#change(change)
  }

  #change(change: Change<T>): void {
    const { data, isBusy } = this.state
    if (isBusy) this.#changes.push(change)
    const before = data ?? ({ items: [], hasMore: false, offset: 0 } as PagedData<T> as D)
    const next = this.#changed(before, change)
    if (next !== before && (data || next.items.length > 0)) this.publish(withRows(this.state, next))
  }

  /** Rows that are gone no longer count in the offset, or the next page would leave out as many. */
  #changed = (data: D, change: Change<T>): D => {
    const items = change(data.items)
    if (items === data.items) return data
    const removed = this.#counts ? Math.max(0, data.items.length - items.length) : 0
    return { ...data, items, offset: Math.max(0, data.offset - removed) }
  }

  #join(page: D, action: PagedListAction): D {
    const { identity } = this.#options
    const before = action === 'loadMore' ? this.state : { items: [], offset: 0 }
    const known = new Set(before.items.map(identity))
    const isNew = (item: T) => {
      const id = identity(item)
      return !known.has(id) && known.add(id)
    }
    const fetched = this.#changes.reduce((items, change) => change(items), page.items)
    const left = new Set(fetched.map(identity))
    const counted = before.offset + page.items.filter((item) => left.has(identity(item))).length
    return {
      ...page,
      items: [...before.items, ...fetched.filter(isNew)],
      offset: this.#counts ? counted : page.offset,
    }
  }

  get #counts(): boolean {
    return this.#options.offset !== 'page'
  }
}
