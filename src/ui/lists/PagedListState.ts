/**
 * `initial`: the first load; `refresh`: from the start again while the rows stay; `anew`: the same for other rows than
 * before; `loadMore`: the next page.
 */
export type PagedListAction = 'initial' | 'refresh' | 'anew' | 'loadMore'

export interface PagedData<T> {
  readonly items: readonly T[]
  /** Whether a further page exists. */
  readonly hasMore: boolean
  /** The offset of the next page; what it counts is the list's own matter. */
  readonly offset: number
  /** How often the list has begun anew. Each time its view goes back to the top. */
  readonly beginnings?: number
}

/** The state of a list that loads page by page. Its rows stay while it loads, and after a failure. */
export interface PagedListState<T, D extends PagedData<T> = PagedData<T>> extends PagedData<T> {
  /** The rows; null while there are none to show. Before any load there may be rows that an earlier run has kept. */
  readonly data: D | null
  /** The kind of the running load, or of the last one; null before any. */
  readonly action: PagedListAction | null
  readonly isBusy: boolean
  readonly canLoadMore: boolean
  /** Whether the last load failed, and why. */
  readonly failed: boolean
  readonly error: unknown
}

type Load = Pick<PagedListState<unknown>, 'action'> &
  Partial<Pick<PagedListState<unknown>, 'isBusy' | 'failed' | 'error'>>

export function pagedListState<T, D extends PagedData<T>>(
  data: D | null,
  { action, isBusy = false, failed = false, error }: Load,
): PagedListState<T, D> {
  const { items, hasMore, offset } = data ?? { items: [], hasMore: true, offset: 0 }
  const canLoadMore = hasMore && !isBusy && action !== null && items.length > 0
  return { data, items, hasMore, offset, action, isBusy, canLoadMore, failed, error }
}

/** The state while the list loads. During a first load no rows are shown, unless an earlier run has kept some. */
export function whileLoading<T, D extends PagedData<T>>(
  { data, action: before }: PagedListState<T, D>,
  action: PagedListAction,
): PagedListState<T, D> {
  const isFromScratch = !data || (action === 'initial' && before !== null)
  if (isFromScratch) return pagedListState<T, D>(null, { action: 'initial', isBusy: true })
  return pagedListState<T, D>(data, { action: action === 'initial' ? 'refresh' : action, isBusy: true })
}

/**
 * The state after a change of the rows without a load. The change clears a failure. If it brings the first rows during
 * a first load, that load becomes a refresh; without any load the rows count as loaded.
 */
export function withRows<T, D extends PagedData<T>>(
  { data: before, action, isBusy }: PagedListState<T, D>,
  data: D,
): PagedListState<T, D> {
  if (before) return pagedListState<T, D>(data, { action, isBusy })
  return pagedListState<T, D>(data, { action: isBusy ? 'refresh' : (action ?? 'initial'), isBusy })
}
