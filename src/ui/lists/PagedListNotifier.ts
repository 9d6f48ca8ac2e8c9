import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { type Latest, latest } from '~/core/signals'
import { isRequestFailure, retryOutage } from '~/net/toldFailures'
import { log } from '~/platform/log'
import { tellFailure } from '../feedback/errors'
import {
  type PagedData,
  type PagedListAction,
  type PagedListState,
  pagedListState,
  whileLoading,
  withRows,
} from './PagedListState'

export type FetchedPage<D> = Omit<D, 'offset' | 'beginnings'> & {
  /** The offset of the next page, where it isn't the number of rows loaded so far: the time of a message, an id … */
  readonly next?: number
}

export interface PagedListOptions<T, D extends PagedData<T>> {
  /**
   * Loads the page at an offset: the number of rows loaded so far, or what the page before has given as `next`. The page
   * may be dropped, so what is to be known of it later belongs in its data.
   */
  fetch(offset: number, action: PagedListAction): Promise<FetchedPage<D>>
  /** Aborts at the end of the list's owner, a login session or a page. */
  signal: AbortSignal
  /**
   * What is different for each item: an id, or several fields together. Items for which a part of it is empty are told
   * apart by all that they say, as in a list without it: not every service sends what only tells items apart.
   */
  identity?(item: T): unknown
  /**
   * The rows of an earlier run, which are shown until the first load has brought newer ones. If that load fails, it is
   * made good once the network or the service is back: nothing tells the user that the rows are old.
   */
  kept?: D | null
  /** The texts for the log. */
  log?: { loaded: (count: number, action: PagedListAction) => string; failed: string }
}

type Change<T> = (items: readonly T[]) => readonly T[]

/**
 * Holds a list that loads page by page: one load at a time, old rows stay on a failure, and rows that are
 * removed or added while a load runs stay so when it ends.
 *
 *     export const visits = perUser((signal) => new PagedListNotifier<Visit>({
 *       signal,
 *       identity: ({ id }) => id,
 *       async fetch(offset) {
 *         const { list, hasMore } = await visitApi.list({ offset }, { signal })
 *         return { items: list, hasMore }
 *       },
 *     }))
 */
export class PagedListNotifier<T extends object, D extends PagedData<T> = PagedData<T>> extends Notifier<
  PagedListState<T, D>
> {
  readonly #options: PagedListOptions<T, D>
  /** The changes of the rows since the last load or renewal has begun. */
  #changes: Change<T>[] = []
  #running: Promise<void> = Promise.resolve()
  /** Whether the offset is the number of loaded rows. */
  #counts = true
  /** The load that replaces the rows, if they are those of an earlier run or an earlier filter; null for rows that hold. */
  #due: 'refresh' | 'anew' | null
  /** Each load aborts the signal of the one before: a renewal ends with it, any other load's wait for the network. */
  readonly #loads: Latest
  /** The names of items without an id: equal ones of a page have different names, one that the next page repeats its own. */
  readonly #names = new WeakMap<T, string>()

  constructor(options: PagedListOptions<T, D>) {
    const { kept = null, signal } = options
    super(pagedListState<T, D>(kept, { action: null }))
    this.#options = options
    this.#due = kept && 'refresh'
    this.#loads = latest(signal)
    if (kept) this.#name(kept.items)
  }

  /** Gives a text that is different for each item. */
  readonly identity = (item: T): string =>
    this.#idOf(item) || (this.#names.get(item) ?? `${JSON.stringify(item)} 0`)

  #idOf(item: T): string {
    const fields = [this.#options.identity?.(item)].flat()
    return fields.every(Boolean) ? fields.join(' ') : ''
  }

  #name(items: readonly T[]): void {
    const counts = new Map<string, number>()
    for (const item of items) {
      if (this.#idOf(item)) continue
      const text = JSON.stringify(item)
      const alike = counts.get(text) ?? 0
      counts.set(text, alike + 1)
      this.#names.set(item, `${text} ${alike}`)
    }
  }

  /** Starts a load, or joins the running one. Resolves when the load ends; a failure shows in the state only. */
  load(action: PagedListAction = 'initial'): Promise<void> {
    const { isBusy, canLoadMore } = this.state
    if (!this.#options.signal.aborted && !isBusy && (action !== 'loadMore' || canLoadMore))
      // Nobody knows what follows the rows of an earlier run, so the first page replaces them.
      this.#running = this.#run((action === 'loadMore' && this.#due) || action)
    return this.#running
  }

  /** A renewal brings its signal, and changes nothing before its end. */
  async #run(action: PagedListAction, renewal?: AbortSignal): Promise<void> {
    const { state } = this
    const { fetch, log: texts } = this.#options
    const wait = renewal ?? this.#loads.next()
    const end = renewal ?? this.#options.signal
    this.#changes = []
    if (!renewal) this.publish(whileLoading(state, action))
    try {
      const page = await fetch(action === 'loadMore' ? state.offset : 0, action)
      if (end.aborted) return
      if (renewal) this.#loads.abort()
      if (action !== 'loadMore') this.#due = null
      this.#counts = page.next === undefined
      this.publish(pagedListState<T, D>(this.#join(page, action), { action }))
      log(texts?.loaded(page.items.length, action) ?? `List loaded: ${page.items.length}, ${action}`)
    } catch (error) {
      if (end.aborted) return
      const kept = state.data ? this.#changes.reduce(this.#changed, state.data) : this.state.data
      this.publish(pagedListState<T, D>(kept, { action, failed: true, error }))
      log.error(`${texts?.failed ?? 'List failed'}: ${error}`, error)
      // Without rows the view shows the failure, and asks again. Nobody has asked for a renewal.
      if (this.state.items.length > 0 && !renewal && isRequestFailure(error)) tellFailure(error)
      if (this.state.items.length === 0 || (!this.#due && action !== 'anew')) return
      const again = () => {
        this.#loads.abort()
        return this.renew()
      }
      moments.networkBack.add(again, { signal: wait })
      moments.heartbeat.add(() => retryOutage(error, again), { signal: wait })
    }
  }

  refresh(): Promise<void> {
    return this.load('refresh')
  }

  loadMore(): Promise<void> {
    return this.load('loadMore')
  }

  /** The user scrolls. A renewal now waits for their next pull: it would put other rows under their finger. */
  scrolled(): void {
    if (!this.#due) this.#loads.abort()
  }

  /**
   * Loads from the start after a change. A running load is awaited first, since its answer may be older than the
   * change.
   */
  async reloadChanged(): Promise<void> {
    if (this.state.isBusy) await this.#running
    await this.load('refresh')
  }

  /** Loads other rows than before after a change, such as that of a filter. */
  async beginAnew(): Promise<void> {
    if (this.state.isBusy) await this.#running
    this.#due = 'anew'
    await this.load('anew')
  }

  /**
   * Loads anew rows that are out of date, while the list goes on as if nothing were loading. Whoever scrolls meanwhile, or
   * loads something, keeps their rows. If the renewal fails, it is made good later on the same terms.
   */
  async renew(): Promise<void> {
    if (this.#due) return this.#due === 'anew' ? this.beginAnew() : this.refresh()
    const renewal = this.#loads.next()
    if (this.state.isBusy) await this.#running
    if (renewal.aborted) return
    await this.#run('anew', renewal)
  }

  /** Loads from the start when the list comes into sight again; its rows stay meanwhile. */
  reload(): Promise<void> {
    return this.load(this.state.data ? 'refresh' : 'initial')
  }

  /** Removes rows that the server has deleted. */
  removeItems(matches: (item: T) => boolean): void {
    this.changeItems((items) => items.filter((item) => !matches(item)))
  }

  /** Puts a new row on top, unless it is there already. */
  prependItem(item: T): void {
    const { identity } = this
    const has = (items: readonly T[]) => items.some((one) => identity(one) === identity(item))
    if (!has(this.state.items)) this.changeItems((items) => (has(items) ? items : [item, ...items]))
  }

  /** Replaces rows in their places. */
  updateItems(update: (item: T) => T): void {
    this.changeItems((items) => {
      const updated = items.map((item) => {
        const changed = update(item)
        const name = this.#names.get(item)
        if (name) this.#names.set(changed, name)
        return changed
      })
      return updated.every((item, index) => item === items[index]) ? items : updated
    })
  }

  /**
   * Changes the rows in any other way. The function also runs over the rows of a load that is under way. If it changes
   * nothing, it must return the same array.
   */
  changeItems(change: Change<T>): void {
    const { data } = this.state
    this.#changes.push(change)
    const before = data ?? ({ items: [], hasMore: false, offset: 0 } as PagedData<T> as D)
    const next = this.#changed(before, change)
    if (next !== before && (data || next.items.length > 0)) this.publish(withRows(this.state, next))
    // Without rows the user couldn't scroll to those that are still to come.
    if (before.items.length > 0 && next.items.length === 0 && next.hasMore) void this.reloadChanged()
  }

  /**
   * Applies a change, and lowers the offset by the number of removed rows, or the next page would leave out as many.
   */
  #changed = (data: D, change: Change<T>): D => {
    const items = change(data.items)
    if (items === data.items) return data
    const removed = this.#counts ? Math.max(0, data.items.length - items.length) : 0
    return { ...data, items, offset: Math.max(0, data.offset - removed) }
  }

  #join({ next, ...page }: FetchedPage<D>, action: PagedListAction): D {
    const { identity } = this
    this.#name(page.items)
    const before = action === 'loadMore' ? this.state : { items: [], offset: 0 }
    const known = new Set(before.items.map(identity))
    const isNew = (item: T) => {
      const id = identity(item)
      return !known.has(id) && known.add(id)
    }
    const fetched = this.#changes.reduce((items, change) => change(items), page.items)
    const left = new Set(fetched.map(identity))
    const counted = before.offset + page.items.filter((item) => left.has(identity(item))).length
    const items = [...before.items, ...fetched.filter(isNew)]
    const beginnings = (this.state.data?.beginnings ?? 0) + (action === 'anew' ? 1 : 0)
    return { ...page, items, offset: next ?? counted, beginnings } as PagedData<T> as D
  }
}
