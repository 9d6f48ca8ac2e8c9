/** The place of a row's first item, or what else stands in the list. */
export type Row = number | 'top' | 'insert' | 'bottom'

/** The rows of a list, in which something may stand after so many items, or after the last when there are fewer. */
export function rowsOf(count: number, columns: number, insertAfter?: number): Row[] {
  const starts = Array.from({ length: Math.ceil(count / columns) }, (_, row) => row * columns)
  const rows: Row[] = ['top', ...starts, 'bottom']
  if (insertAfter !== undefined) rows.splice(1 + Math.min(starts.length, insertAfter / columns), 0, 'insert')
  return rows
}
