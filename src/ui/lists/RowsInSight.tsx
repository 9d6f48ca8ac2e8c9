import { type ReactElement, useLayoutEffect, useRef, useState } from 'react'
import { type DrawnRows, movedRows, partsOf } from './drawnRows'
import css from './PagedListView.module.css'
import { RowFollower } from './RowFollower'

interface Props {
  /** The number of rows. The first row always stays in the document. */
  count: number
  /** Draws one row as one element with a key. Must be another function when the rows have changed. */
  children: (row: number) => ReactElement
}

/**
 * The rows of a scrolling area, its only content. Rows out of sight are not in the document, unless they have the
 * focus: free space stands for them. The others follow each other as on any page, so the browser itself holds in place
 * what the user sees when something above changes its height.
 *
 * `virtua`, which draws the chats, can also grow upwards, but measures each new row in a second pass: too slow for
 * cards on a slow phone.
 */
export function RowsInSight({ count, children: draw }: Props) {
  const [drawn, setDrawn] = useState<DrawnRows>({ start: 1, end: 3, focused: 0 })
  const [follower] = useState(() => new RowFollower(setDrawn))
  const [last, setLast] = useState({ count, draw })
  if (last.draw !== draw) {
    setLast({ count, draw })
    setDrawn(movedRows(drawn, last, { count, draw }, follower.isAtTop))
  }
  const below = useRef<HTMLDivElement>(null)
  const parts = partsOf(drawn, count)

  useLayoutEffect(() => follower.follow(below.current!.parentElement!), [follower])
  useLayoutEffect(() => {
    const { children } = below.current!.parentElement!
    const rows = parts.flatMap((part, index) =>
      typeof part === 'number' ? [[part, children[index]!] as const] : [],
    )
    follower.drawn(rows, { start: Math.min(drawn.start, count), end: Math.min(drawn.end, count) }, count)
  })

  return parts.map((part, index) => {
    if (typeof part === 'number') return draw(part)
    const isLast = index === parts.length - 1
    return (
      <div
        key={isLast ? 'below' : `after ${part.start - 1}`}
        ref={isLast ? below : undefined}
        className={css.space}
        style={{ height: follower.heights.total(part) }}
      />
    )
  })
}
