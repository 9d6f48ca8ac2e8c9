/** Neighbouring rows of a list; `end` is the first row after them. */
export interface RowRange {
  readonly start: number
  readonly end: number
}

/** The part of a list that the user sees, by its distances from the top. */
interface Sight {
  readonly top: number
  readonly bottom: number
}

/** The distance around the part in sight within which rows are drawn ahead, in px. */
const AHEAD = 300
/** The distance from which rows are removed from the document. */
const KEPT = 400
/** The height of the rows that are drawn in one frame, in px; a single row may be higher. */
const AT_ONCE = 200

const UNKNOWN = -1

/** The heights of a list's rows, which tell the rows that are in sight. */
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
    // The first row holds the header, so it doesn't count for the average.
    if (row === 0) return
    this.#sum += height - Math.max(before, 0)
    if (before === UNKNOWN) this.#known++
  }

  /** The height of a row; for a row that has not been drawn yet, the average of the others. */
  of(row: number): number {
    const height = this.#heights[row] ?? UNKNOWN
    return height === UNKNOWN ? this.#sum / this.#known || 200 : height
  }

  /** The height of several rows together. */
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
   * The rows that should be drawn next, after those of `drawn`: all that are in sight, and around them `more` pixels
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
