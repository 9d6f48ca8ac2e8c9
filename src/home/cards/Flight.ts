import { createContext, useContext, useEffect, useState } from 'react'
import { Notifier } from '~/core/Notifier'

/** Pixels from one frame to the next: at half a row in each nobody can look at a person. */
const FAST = 60
const LANDED_MS = 100

/**
 * Whether the people fly by. Pictures and animations cost more than all the rest of a row, and on a slow
 * network those of the rows passed would stand in the way of the ones that the user stops at.
 */
export class Flight extends Notifier<boolean> {
  #landing: ReturnType<typeof setTimeout> | undefined
  #frame = 0
  readonly #waiting = new Set<() => void>()

  constructor() {
    super(false)
  }

  /** A list has been scrolled by so many pixels. */
  scrolled(way: number): void {
    const flies = Math.abs(way) > FAST
    if (flies !== this.state) this.publish(flies)
    clearTimeout(this.#landing)
    if (flies) this.#landing = setTimeout(() => this.scrolled(0), LANDED_MS)
    else this.#showNext()
  }

  /** Calls back when it is over, unless stopped before. */
  onLanding(show: () => void): () => void {
    this.#waiting.add(show)
    // A row that has been drawn in flight may come here when it is over.
    if (!this.state) this.#showNext()
    return () => this.#waiting.delete(show)
  }

  /** A row in each frame, so that none has the pictures of them all to do. */
  #showNext(): void {
    if (this.#frame || this.#waiting.size === 0) return
    this.#frame = requestAnimationFrame(() => {
      this.#frame = 0
      const [show] = this.#waiting
      if (this.state || !show) return
      this.#waiting.delete(show)
      show()
      this.#showNext()
    })
  }
}

export const FlightContext = createContext(new Flight())

/** Whether the row that asks flies by. One that has come to rest stays complete. */
export function useFlies(): boolean {
  const flight = useContext(FlightContext)
  const [flies, setFlies] = useState(flight.state)
  useEffect(() => (flies ? flight.onLanding(() => setFlies(false)) : undefined), [flies, flight])
  return flies
}
