/** `initial`: the first load; `refresh`: from the start again while the rows stay; `loadMore`: the next page. */
export type PagedListAction = 'initial' | 'refresh' | 'loadMore'

export interface PagedData<T> {
  readonly items: readonly T[]
  /** A further page exists. */
  readonly hasMore: boolean
  /** Sent with the request for the next page; what it counts is the list's own matter. */
  readonly offset: number
}

/** Where a list that loads page by page stands. */
export abstract class PagedListState<T, D extends PagedData<T> = PagedData<T>> {
  constructor(
    readonly data: D | null,
    readonly action: PagedListAction | null,
    readonly isBusy = false,
  ) {}

  get items(): readonly T[] {
    return this.data?.items ?? []
  }

  get offset(): number {
    return this.data?.offset ?? 0
  }

  get hasMore(): boolean {
    return this.data?.hasMore ?? true
  }

  get canLoadMore(): boolean {
    return this.hasMore && !this.isBusy && this.items.length > 0
  }

  /** Whether the last load failed. */
  get failed(): boolean {
    return false
  }

  /** Why it did. */
  readonly error: unknown = undefined

  /** The same state with other page data. */
  abstract withData(data: D): PagedListState<T, D>
}

/** Before any load; with rows when an earlier run has kept some. */
export class PagedListIdle<T, D extends PagedData<T>> extends PagedListState<T, D> {
  constructor(kept: D | null = null) {
    super(kept, null)
  }

  override get canLoadMore(): boolean {
    return false
  }

  withData(data: D): PagedListState<T, D> {
    return this.data ? new PagedListIdle(data) : new PagedListLoaded(data, 'initial')
  }
}

/** The first load, with nothing to show yet. */
export class PagedListLoading<T, D extends PagedData<T>> extends PagedListState<T, D> {
  constructor() {
    super(null, 'initial', true)
  }

  withData(data: D): PagedListState<T, D> {
    return new PagedListRefreshing(data)
  }
}

export class PagedListRefreshing<T, D extends PagedData<T>> extends PagedListState<T, D> {
  constructor(data: D) {
    super(data, 'refresh', true)
  }

  withData(data: D): PagedListState<T, D> {
    return new PagedListRefreshing(data)
  }
}

export class PagedListLoadingMore<T, D extends PagedData<T>> extends PagedListState<T, D> {
  constructor(data: D) {
    super(data, 'loadMore', true)
  }

  withData(data: D): PagedListState<T, D> {
    return new PagedListLoadingMore(data)
  }
}

export class PagedListLoaded<T, D extends PagedData<T>> extends PagedListState<T, D> {
  withData(data: D): PagedListState<T, D> {
    return new PagedListLoaded(data, this.action)
  }
}

/** Keeps what was shown before the load that failed. */
export class PagedListFailed<T, D extends PagedData<T>> extends PagedListState<T, D> {
  constructor(
    data: D | null,
    action: PagedListAction | null,
    override readonly error: unknown,
  ) {
    super(data, action)
  }

  override get failed(): boolean {
    return true
  }

  withData(data: D): PagedListState<T, D> {
    return new PagedListLoaded(data, this.action)
  }
}
