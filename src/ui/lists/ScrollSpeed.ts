import { createContext, useContext, useEffect, useState } from 'react'
import { Notifier } from '~/core/Notifier'
import { inOwnFrame } from './ownFrame'

/** The distance from one frame to the next, in px, above which a list is too fast to look at a row. */
const FAST = 60
/** The time after which a list that has not moved counts as standing still. */
const STILL_MS = 100

/**
 * Whether a list is scrolled too fast to look at its rows. Rows are then drawn without pictures and animations. These
 * cost more than the rest of a row, and on a slow network they would hold up the pictures of the rows at which the user
 * stops.
 */
export class ScrollSpeed extends Notifier<boolean> {
  #stillTimer: ReturnType<typeof setTimeout> | undefined
  #isCompleting = false
  #offset = 0
  readonly #waiting = new Set<() => void>()

  constructor() {
    super(false)
  }

  /** Takes the new offset of the list whose speed this is. */
  scrolledTo(offset: number): void {
    this.scrolled(offset - this.#offset)
    this.#offset = offset
  }

  /** Takes the distance by which a list has moved since the last frame. */
  scrolled(distance: number): void {
    const isFast = Math.abs(distance) > FAST
    if (isFast !== this.state) this.publish(isFast)
    clearTimeout(this.#stillTimer)
    if (isFast) this.#stillTimer = setTimeout(() => this.scrolled(0), STILL_MS)
    else this.#completeNext()
  }

  /** Calls `complete` when the list is slow again, unless the returned function is called before. */
  onSlow(complete: () => void): () => void {
    this.#waiting.add(complete)
    // The list may have slowed down since the row was drawn.
    if (!this.state) this.#completeNext()
    return () => this.#waiting.delete(complete)
  }

  /** Lets one waiting row a frame draw its pictures: all at once would make the list jerk. */
  #completeNext(): void {
    if (this.#isCompleting || this.#waiting.size === 0) return
    this.#isCompleting = true
    inOwnFrame(() => {
      this.#isCompleting = false
      const [complete] = this.#waiting
      if (this.state || !complete) return
      this.#waiting.delete(complete)
      complete()
      this.#completeNext()
    })
  }
}

export const ScrollSpeedContext = createContext(new ScrollSpeed())

/**
 * Whether the calling row draws its pictures. It doesn't while the list moves fast, and always does once it has begun.
 * Heavy rows set `later`, and each then waits for a frame of its own.
 */
export function useHasPictures(later = false): boolean {
  const speed = useContext(ScrollSpeedContext)
  const [hasPictures, setHasPictures] = useState(!speed.state && !later)
  useEffect(() => (hasPictures ? undefined : speed.onSlow(() => setHasPictures(true))), [hasPictures, speed])
  return hasPictures
}
