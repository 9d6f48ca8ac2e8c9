import type { Watchable } from '~/core/Notifier'
import type { PagedData, PagedListState } from './PagedListState'

/** Calls a function with the first rows of a list whenever they have changed since the first load. */
export function followFirstRows<T, D extends PagedData<T>>(
  list: Watchable<PagedListState<T, D>>,
  most: number,
  changed: (rows: readonly T[]) => void,
): void {
  list.subscribe(({ items, action, isBusy }, before) => {
    if (isBusy || action === null || items.length === 0) return
    const rows = items.slice(0, most)
    const known = before.items.slice(0, most)
    if (rows.length !== known.length || rows.some((row, place) => row !== known[place])) changed(rows)
  })
}
