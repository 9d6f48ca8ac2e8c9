import { createContext, useContext, useEffect, useState } from 'react'
import { Notifier } from '~/core/Notifier'
import { inOwnFrame } from './ownFrame'

/** More pixels than this from one frame to the next are too fast to look at a row. */
const FAST = 60
/** A list that has not moved for so long stands still. */
const STILL_MS = 100

/**
 * Whether a list is being scrolled too fast to look at its rows. Rows that pass are drawn without pictures
 * and animations, which cost more than all the rest of a row, and which on a slow network would hold up the
 * pictures of the rows at which the user stops.
 */
export class ScrollSpeed extends Notifier<boolean> {
  #stillTimer: ReturnType<typeof setTimeout> | undefined
  #isCompleting = false
  #offset = 0
  readonly #waiting = new Set<() => void>()

  constructor() {
    super(false)
  }

  /** The one list whose speed this is stands here now. */
  scrolledTo(offset: number): void {
    this.scrolled(offset - this.#offset)
    this.#offset = offset
  }

  /** A list has moved by so many pixels since the last frame. */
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

  /** Completes the next row, one in each frame: the pictures of all rows at once would make the list jerk. */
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
 * Whether the calling row draws its pictures: not while it passes fast, and always once it has begun to. Heavy rows
 * set `later`: then each waits for a frame of its own.
 */
export function useHasPictures(later = false): boolean {
  const speed = useContext(ScrollSpeedContext)
  const [hasPictures, setHasPictures] = useState(!speed.state && !later)
  useEffect(() => (hasPictures ? undefined : speed.onSlow(() => setHasPictures(true))), [hasPictures, speed])
  return hasPictures
}
