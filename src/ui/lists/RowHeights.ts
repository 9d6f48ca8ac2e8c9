/** Some rows of a list that follow each other; `end` is the first that no longer belongs to them. */
export interface RowRange {
  readonly start: number
  readonly end: number
}

/** The part of a list that the user sees, by its distances from the top. */
interface Sight {
  readonly top: number
  readonly bottom: number
}

/** Rows within this distance of what is in sight are drawn already, in px. */
const AHEAD = 300
/** Rows further away than this are taken out. */
const KEPT = 400
/** The height of the rows that are drawn at once, in px; a single row may be higher. */
const AT_ONCE = 200

const UNKNOWN = -1

/** How high the rows of a list are, and with that which of them are in sight. */
export class RowHeights {
  readonly #heights: number[] = []
  #sum = 0
  #known = 0

  get areKnown(): boolean {
    return this.#known > 0
  }

  set(row: number, height: number): void {
    while (this.#heights.length <= row) this.#heights.push(UNKNOWN)
    const before = this.#heights[row] as number
    this.#heights[row] = height
    // What stands above the first item is no measure for the others.
    if (row === 0) return
    this.#sum += height - Math.max(before, 0)
    if (before === UNKNOWN) this.#known++
  }

  /** Rows that have not been drawn yet count as much as the others on average. */
  of(row: number): number {
    const height = this.#heights[row] ?? UNKNOWN
    return height === UNKNOWN ? this.#sum / this.#known || 200 : height
  }

  /** How high the rows are together. */
  total({ start, end }: RowRange): number {
    let height = 0
    for (let row = start; row < end; row++) height += this.of(row)
    return height
  }

  /** The rows between two distances from the top of the list, at least one. */
  between(top: number, bottom: number, count: number): RowRange {
    let start = 0
    let offset = 0
    while (start < count - 1 && offset + this.of(start) <= top) offset += this.of(start++)
    let end = start
    while (end < count && (offset < bottom || end === start)) offset += this.of(end++)
    return { start, end }
  }

  /**
   * The rows to draw next, when those of `drawn` are there: whatever is in sight, and around it so many pixels more
   * than before, so that no frame has to draw many.
   */
  next(drawn: RowRange, sight: Sight, count: number, more = AT_ONCE): RowRange {
    const around = (margin: number) => this.between(sight.top - margin, sight.bottom + margin, count)
    const inSight = around(0)
    if (inSight.end < drawn.start || inSight.start > drawn.end) return inSight
    const ahead = around(AHEAD)
    const kept = around(KEPT)
    let start = Math.max(drawn.start, kept.start)
    let end = Math.min(drawn.end, kept.end)
    let added = 0
    while (end < ahead.end && added < more) added += this.of(end++)
    while (start > ahead.start && added < more) added += this.of(--start)
    return { start: Math.min(start, inSight.start), end: Math.max(end, inSight.end) }
  }
}
