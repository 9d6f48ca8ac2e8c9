import type { ReactElement } from 'react'
import type { RowRange } from './RowHeights'

/** The rows of a list that are in the document. The first row always is, and is not counted here. */
export interface DrawnRows extends RowRange {
  /** The row with the focus, which it would lose by leaving the document; 0 for none. */
  readonly focused: number
}

/**
 * The content of the document from top to bottom: rows, and free space for the rows between them. Ends with a space.
 */
export function partsOf({ start, end, focused }: DrawnRows, count: number): (number | RowRange)[] {
  const near = Array.from({ length: end - start }, (_, place) => start + place)
  const rows = [...new Set([0, focused, ...near])].filter((row) => row < count).sort((a, b) => a - b)
  return rows.flatMap((row, index) => {
    const next = rows[index + 1]
    return next === row + 1 ? row : [row, { start: row + 1, end: next ?? count }]
  })
}

interface Rows {
  readonly count: number
  draw(row: number): ReactElement
}

/** The distance within which a moved row is looked for, in rows. */
const FAR = 50

/**
 * The places of the drawn rows after other rows have come or gone. The rows in sight stay in the document; at the top
 * of the list the new rows come into sight.
 */
export function movedRows(drawn: DrawnRows, before: Rows, now: Rows, isAtTop: boolean): DrawnRows {
  const { start, end } = drawn
  const focused = drawn.focused && placeNow(drawn.focused, before, now)
  if (isAtTop) return { start, end, focused }
  const places = Array.from({ length: Math.min(end, before.count) - start }, (_, place) =>
    placeNow(start + place, before, now),
  )
  const first = places.findIndex((place) => place > 0)
  const last = places.findLastIndex((place) => place > 0)
  const [top = 0, bottom = 0] = [places[first], places[last]]
  // If the rows no longer stand together, the list has a new order.
  const isTogether = first >= 0 && bottom >= top && bottom - top <= last - first
  const by = isTogether ? top - (start + first) : 0
  // Near the top the new rows are in sight together with the old ones.
  if (start === 1) return { start, end: end + Math.max(by, 0), focused }
  return { start: Math.max(1, start + by), end: end + by, focused }
}

/** The new place of a row; 0 when the row is gone. */
function placeNow(row: number, before: Rows, now: Rows): number {
  const { key } = before.draw(row)
  for (let by = 0; by <= FAR; by++) {
    for (const place of [row - by, row + by])
      if (place > 0 && place < now.count && now.draw(place).key === key) return place
  }
  return 0
}
