import type { Lifecycle, LifecycleState } from '../Platform'
import { Listeners, type Listening } from '../untilStopped'

const DEPTH: LifecycleState[] = ['resumed', 'inactive', 'hidden', 'paused']

interface Cover {
  /** Whether the user has left for another app; otherwise a system dialog lies over this one. */
  readonly isApp: boolean
  /** Closes the cover; missing when only the cover itself can. */
  readonly close?: () => void
}

/**
 * The life cycle of a phone app, which follows from the page's visibility. As on a phone, every state between is
 * passed: resumed, inactive, hidden, paused, and the same way back.
 */
export class BrowserLifecycle implements Lifecycle {
  #state: LifecycleState = document.visibilityState === 'hidden' ? 'paused' : 'resumed'
  readonly #listeners = new Listeners<[LifecycleState]>()
  /** The system dialogs and other apps that lie over this one, the newest last. */
  #covers: readonly Cover[] = []

  constructor() {
    document.addEventListener('visibilitychange', () => this.#follow())
    document.addEventListener('freeze', () => this.#goTo('paused'))
    document.addEventListener('resume', () => this.#follow())
    window.addEventListener('pageshow', () => this.#follow())
    window.addEventListener('pagehide', (event) => {
      this.#goTo('paused')
      if (!event.persisted) this.#emit('detached')
    })
  }

  get state(): LifecycleState {
    return this.#state
  }

  subscribe(listener: (state: LifecycleState) => void, listening?: Listening): () => void {
    return this.#listeners.add(listener, listening)
  }

  /** Makes the app inactive until the returned function is called. The back key runs `close`. */
  cover(close?: () => void): () => void {
    return this.#lay({ isApp: false, close })
  }

  /** Puts the app into the background until the returned function is called. The back key runs `close`. */
  leaveFor(close: () => void): () => void {
    return this.#lay({ isApp: true, close })
  }

  /** Closes the view that lies over the app; false when there is none. The back key comes here first. */
  closeTop(): boolean {
    const top = this.#covers.findLast(({ close }) => close)
    top?.close?.()
    return top !== undefined
  }

  #lay(cover: Cover): () => void {
    this.#covers = [...this.#covers, cover]
    this.#follow()
    return () => {
      this.#covers = this.#covers.filter((one) => one !== cover)
      this.#follow()
    }
  }

  #follow(): void {
    const isAway = document.visibilityState === 'hidden' || this.#covers.some(({ isApp }) => isApp)
    this.#goTo(isAway ? 'paused' : this.#covers.length > 0 ? 'inactive' : 'resumed')
  }

  #goTo(target: LifecycleState): void {
    const to = DEPTH.indexOf(target)
    let at = DEPTH.indexOf(this.#state)
    if (at === -1) at = DEPTH.length
    while (at !== to) {
      at += at < to ? 1 : -1
      this.#emit(DEPTH[at]!)
    }
  }

  #emit(state: LifecycleState): void {
    this.#state = state
    this.#listeners.tell(state)
  }
}
