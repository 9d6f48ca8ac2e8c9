/** A row, by the place of its first item; or the name of another view in the list. */
export type Row = number | 'top' | 'insert' | 'bottom'

/**
 * The rows of a list. With `insertAfter` another view stands after so many items, or after the last item when there are
 * fewer.
 */
export function rowsOf(count: number, columns: number, insertAfter?: number): Row[] {
  const starts = Array.from({ length: Math.ceil(count / columns) }, (_, row) => row * columns)
  const rows: Row[] = ['top', ...starts, 'bottom']
  if (insertAfter !== undefined) rows.splice(1 + Math.min(starts.length, insertAfter / columns), 0, 'insert')
  return rows
}
