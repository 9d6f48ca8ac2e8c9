import { type ReactElement, useLayoutEffect, useRef, useState } from 'react'
import css from './PagedListView.module.css'
import { RowFollower } from './RowFollower'
import type { RowRange } from './RowHeights'

interface Props {
  /** How many rows there are. The first one always stays in the document. */
  count: number
  /** Draws one of them, as one element. */
  children: (row: number) => ReactElement
}

/**
 * The rows of a scrolling area, its only content. Those out of sight are not in the document: free space stands for
 * them. The others follow each other as on any page, so that a new row is drawn and measured in one go, and the browser
 * itself holds in place what the user sees when something above it changes its height.
 */
export function RowsInSight({ count, children: draw }: Props) {
  const [range, setRange] = useState<RowRange>({ start: 1, end: 3 })
  const [follower] = useState(() => new RowFollower(setRange))
  const above = useRef<HTMLDivElement>(null)
  const start = Math.min(range.start, count)
  const end = Math.min(range.end, count)

  useLayoutEffect(() => follower.follow(above.current!.parentElement!), [follower])
  useLayoutEffect(() => {
    const rows: [number, Element][] = [[0, above.current!.previousElementSibling!]]
    let element = above.current!.nextElementSibling
    for (let row = start; row < end && element; row++) {
      rows.push([row, element])
      element = element.nextElementSibling
    }
    follower.drawn(rows, { start, end }, count)
  })

  const space = (part: RowRange) => ({ height: follower.heights.total(part) })
  return (
    <>
      {draw(0)}
      <div key="above" ref={above} className={css.space} style={space({ start: 1, end: start })} />
      {Array.from({ length: end - start }, (_, place) => draw(start + place))}
      <div key="below" className={css.space} style={space({ start: end, end: count })} />
    </>
  )
}
