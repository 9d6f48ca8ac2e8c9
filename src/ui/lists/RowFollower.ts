import { flushSync } from 'react-dom'
import type { DrawnRows } from './drawnRows'
import { inOwnFrame, takeFrame } from './ownFrame'
import { RowHeights, type RowRange } from './RowHeights'

/** Decides which rows of a scrolling area are in the document, while it scrolls and its rows change their heights. */
export class RowFollower {
  readonly heights = new RowHeights()
  readonly #draw: (rows: DrawnRows) => void
  #places = new WeakMap<Element, number>()
  #area: Element | null = null
  #observer: ResizeObserver | undefined
  #drawn: RowRange = { start: 1, end: 1 }
  #count = 0

  constructor(draw: (rows: DrawnRows) => void) {
    this.#draw = draw
  }

  /** Starts to follow the rows of an area; gives a function that stops it. */
  follow(area: Element): () => void {
    const observer = new ResizeObserver((changes) => {
      for (const { target, borderBoxSize } of changes) {
        const place = this.#places.get(target)
        if (!target.isConnected) observer.unobserve(target)
        else if (place !== undefined && this.#isLaidOut)
          this.heights.set(place, borderBoxSize[0]?.blockSize ?? 0)
      }
      inOwnFrame(this.#look)
    })
    this.#area = area
    this.#observer = observer
    this.#places = new WeakMap()
    observer.observe(area)
    const scrolled = () => this.#look() && takeFrame()
    area.addEventListener('scroll', scrolled, { passive: true })
    return () => {
      area.removeEventListener('scroll', scrolled)
      observer.disconnect()
      this.#area = null
    }
  }

  /** Takes the rows that are now in the document, out of `count` in all. */
  drawn(rows: Iterable<readonly [place: number, element: Element]>, drawn: RowRange, count: number): void {
    const isFirst = !this.heights.areKnown && this.#isLaidOut
    for (const [place, element] of rows) {
      if (this.#places.get(element) !== place) {
        // A row that has moved to another place is measured again there.
        this.#observer?.unobserve(element)
        this.#observer?.observe(element)
        this.#places.set(element, place)
      }
      if (isFirst) this.heights.set(place, element.getBoundingClientRect().height)
    }
    const isChanged = count !== this.#count
    if (isChanged) inOwnFrame(this.#look)
    // When the rows have moved to other places, the browser still has to scroll so that they stay in sight.
    const isHeld = drawn.start === this.#drawn.start
    this.#drawn = drawn
    this.#count = count
    // Only now the heights tell how many rows fill the area. The rows around them wait until these have been seen.
    const missing = (isFirst || drawn.start === drawn.end || (isChanged && isHeld)) && this.#wanted(0)
    if (missing && (missing.start < drawn.start || missing.end > drawn.end)) this.#draw(missing)
  }

  get isAtTop(): boolean {
    return !this.#area?.scrollTop
  }

  /** Whether the list is shown at all; otherwise nothing in it has a height. */
  get #isLaidOut(): boolean {
    return Boolean(this.#area?.clientHeight)
  }

  /** Draws the rows that have come near; false when there were none. */
  readonly #look = (): boolean => {
    const rows = this.#wanted()
    if (rows) flushSync(() => this.#draw(rows))
    return rows !== null
  }

  /** The rows that should be in the document; null when they are there already. */
  #wanted(ahead?: number): DrawnRows | null {
    const { scrollTop = 0, clientHeight = 0 } = this.#area ?? {}
    if (clientHeight === 0) return null
    const bottom = scrollTop + clientHeight
    const next = this.heights.next(this.#drawn, { top: scrollTop, bottom }, this.#count, ahead)
    // The first row always stays in the document, and is not counted here.
    const [start, end] = [Math.max(next.start, 1), Math.max(next.end, 1)]
    if (start === this.#drawn.start && end === this.#drawn.end) return null
    return { start, end, focused: this.#focused }
  }

  get #focused(): number {
    let element = document.activeElement
    while (element && element.parentElement !== this.#area) element = element.parentElement
    return (element && this.#places.get(element)) ?? 0
  }
}
