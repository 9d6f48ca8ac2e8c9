import {
  type ReactElement,
  type ReactNode,
  type Ref,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react'
import type { Watchable } from '~/core/Notifier'
import { StatusView } from '../feedback/StatusView'
import { LoadingIndicatorView } from '../motion/LoadingIndicatorView'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { wantsLessMotion } from '../motion/wantsLessMotion'
import { useWatch } from '../useWatch'
import type { PagedListState } from './PagedListState'
import css from './PagedListView.module.css'
import { PullToRefresh } from './PullToRefresh'
import { RowsInSight } from './RowsInSight'
import { type Row, rowsOf } from './rowsOf'
import { useLoadMore } from './useLoadMore'

/** The parts of a `PagedListNotifier` that the view uses. */
export interface PagedListSource<T> extends Watchable<PagedListState<T>> {
  readonly identity: (item: T) => unknown
  load(): Promise<void>
  refresh(): Promise<void>
  loadMore(): Promise<void>
  scrolled(offset: number): void
}

export interface PagedListHandle {
  scrollToTop(): void
  /** Scrolls to an offset, or as far as the rows reach, and gives the new offset. */
  scrollTo(offset: number): number
}

interface Props<T> {
  /** The list, or the function that gives the current user's list. The view starts the first load. */
  list: PagedListSource<T> | (() => PagedListSource<T>)
  children: (item: T, index: number) => ReactNode
  /** A view above the rows that scrolls with them; it stays while there are no rows. */
  header?: ReactNode
  /** The number of columns; several make a grid. */
  columns?: number
  /**
   * A view across the whole list after so many items, which must fill whole rows, or after the last item when there are
   * fewer.
   */
  insert?: { after: number; view: ReactNode }
  /** The gap between rows and columns. */
  gap?: number
  padding?: { top?: number; side?: number; bottom?: number | string }
  /** The view of an empty list, or a text for the usual one. */
  empty?: ReactNode
  /** The text after a failure of the first load. */
  failed?: string
  retryText?: string
  firstLoad?: ReactNode
  /** The view at the end while the next page loads. */
  loadingMore?: ReactNode
  /** The view at the end when there is no further page: a text or a view; null for none. */
  end?: ReactNode
  /** Called when the list is pulled down, if more than the list has to be refreshed. */
  onRefresh?: () => Promise<unknown>
  onScroll?: (offset: number) => void
  /** 0 for rows without controls, so that the list itself gets the focus and keys scroll it. */
  tabIndex?: 0
  className?: string
  ref?: Ref<PagedListHandle>
}

/** The scrolling view of a paged list; only the rows in sight are in the document. */
export function PagedListView<T>(props: Props<T>) {
  const { list, columns = 1, header, onScroll } = props
  const state = useWatch(list)
  const source = typeof list === 'function' ? list() : list
  const scroller = useRef<HTMLDivElement>(null)
  /** Where the list was put last without the user's doing. */
  const putAt = useRef<number>(undefined)
  const { onScroll: loadNearEnd, ...pushes } = useLoadMore(scroller, source, state)
  const scrollTo = (offset: number) => {
    scroller.current?.scrollTo({ top: offset })
    putAt.current = scroller.current?.scrollTop ?? 0
    return putAt.current
  }
  useImperativeHandle(props.ref, () => ({
    scrollToTop: () =>
      scroller.current?.scrollTo({ top: 0, behavior: wantsLessMotion() ? 'instant' : 'smooth' }),
    scrollTo,
  }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever the list has begun anew
  useLayoutEffect(() => void scrollTo(0), [state.data?.beginnings ?? 0])

  const { items } = state
  const insertAfter = props.insert?.after
  const rows = useMemo(() => rowsOf(items.length, columns, insertAfter), [items.length, columns, insertAfter])
  // The props stay the same object while only the list changes, so that the beginning of a load draws no row anew.
  const row = useMemo(() => {
    const draw = drawOnce(rowDrawer(props, items, source.identity))
    return (place: number) => draw(rows[place] ?? 'bottom')
  }, [props, items, source, rows])

  return (
    <div style={{ display: 'contents' }} {...pushes}>
      <PullToRefresh
        className={props.className}
        scroller={scroller}
        tabIndex={props.tabIndex}
        onRefresh={props.onRefresh ?? (() => source.refresh())}
        onScroll={() => {
          const offset = scroller.current?.scrollTop ?? 0
          if (offset !== putAt.current) {
            putAt.current = undefined
            source.scrolled(offset)
          }
          loadNearEnd()
          onScroll?.(offset)
        }}
      >
        {items.length > 0 ? (
          <RowsInSight count={rows.length}>{row}</RowsInSight>
        ) : (
          <>
            {header}
            <div className={`${css.state} ${header ? css.underHeader : ''}`}>
              <WithoutRows
                state={state}
                empty={props.empty}
                failed={props.failed}
                retryText={props.retryText}
                firstLoad={props.firstLoad}
                retry={() => source.refresh()}
              />
            </div>
          </>
        )}
      </PullToRefresh>
    </div>
  )
}

function rowDrawer<T>(props: Props<T>, items: readonly T[], identity: (item: T) => unknown) {
  const { children, columns = 1, gap = 0, padding = {} } = props
  return (start: Row) => {
    if (start === 'insert')
      return (
        <div key="insert" className={css.row}>
          {props.insert?.view}
        </div>
      )
    if (start === 'top')
      return (
        <div key="top" className={css.row} style={{ paddingBottom: padding.top }}>
          {props.header}
        </div>
      )
    if (start === 'bottom') {
      return (
        <div key="bottom" className={css.row} style={{ paddingBottom: padding.bottom }}>
          <Footer list={props.list} loadingMore={props.loadingMore} end={props.end} />
        </div>
      )
    }
    const first = items[start]
    const cells = items.slice(start, start + columns).map((item, index) => children(item, start + index))
    return (
      <div
        key={first === undefined ? start : `row ${identity(first)}`}
        className={columns > 1 ? `${css.row} ${css.grid}` : css.row}
        style={{
          padding: `0 ${padding.side ?? 0}px ${start + columns < items.length ? gap : 0}px`,
          columnGap: gap,
          gridTemplateColumns: columns > 1 ? `repeat(${columns}, 1fr)` : undefined,
        }}
      >
        {columns > 1 ? cells.map((cell, index) => <div key={index}>{cell}</div>) : cells[0]}
      </div>
    )
  }
}

/**
 * Keeps the element of each drawn row. While the list scrolls, the same rows are asked for again and again, and React
 * skips an element that it has seen before.
 */
function drawOnce(draw: (row: Row) => ReactElement): (row: Row) => ReactElement {
  const drawn = new Map<Row, ReactElement>()
  return (row) => {
    const element = drawn.get(row) ?? draw(row)
    drawn.set(row, element)
    return element
  }
}

interface WithoutRowsProps {
  state: PagedListState<unknown>
  empty?: ReactNode
  failed?: string
  retryText?: string
  firstLoad?: ReactNode
  retry: () => Promise<void>
}

function WithoutRows({ state, firstLoad, retry, ...texts }: WithoutRowsProps) {
  const { empty = '暂无数据', failed = '加载失败，请重试' } = texts
  if (state.isBusy || state.action === null) return firstLoad ?? <LoadingIndicatorView />
  if (state.failed) {
    const { error } = state
    return (
      <StatusView kind="error" error={error} message={failed} buttonText={texts.retryText} onButton={retry} />
    )
  }
  return typeof empty === 'string' ? <StatusView kind="empty" message={empty} /> : empty
}

interface FooterProps {
  list: Watchable<PagedListState<unknown>> | (() => Watchable<PagedListState<unknown>>)
  loadingMore?: ReactNode
  end?: ReactNode
}

function Footer({ list, loadingMore, end = '没有更多数据' }: FooterProps) {
  const state = useWatch(list)
  if (state.isBusy && state.action === 'loadMore') {
    return (
      loadingMore ?? (
        <div className={css.footer}>
          <LoadingSpinner kind="footer" />
          正在加载中...
        </div>
      )
    )
  }
  if (state.isBusy || state.hasMore) return null
  return typeof end === 'string' ? <div className={css.end}>{end}</div> : end
}
