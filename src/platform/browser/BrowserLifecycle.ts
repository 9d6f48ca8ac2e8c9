import type { Lifecycle, LifecycleState } from '../Platform'
import { Listeners, type Listening } from '../untilStopped'

const DEPTH: LifecycleState[] = ['resumed', 'inactive', 'hidden', 'paused']

/**
 * The life cycle of a phone app, which follows from the page's visibility. As on a phone, every state between is
 * passed: resumed, inactive, hidden, paused, and the same way back.
 */
export class BrowserLifecycle implements Lifecycle {
  #state: LifecycleState = document.visibilityState === 'hidden' ? 'paused' : 'resumed'
  readonly #listeners = new Listeners<[LifecycleState]>()
  /** The number of system dialogs over the app. */
  #covers = 0
  /** The functions that close other apps, and system dialogs that can be left. The back key runs the last one. */
  readonly #closers: (() => void)[] = []
  /** The number of other apps to which the user has been sent. */
  #others = 0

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
    this.#covers++
    this.#follow()
    const stop = this.#closeOnBack(close)
    return () => {
      stop()
      this.#covers--
      this.#follow()
    }
  }

  /** Puts the app into the background until the returned function is called. The back key runs `close`. */
  leaveFor(close: () => void): () => void {
    this.#others++
    this.#follow()
    const stop = this.#closeOnBack(close)
    return () => {
      stop()
      this.#others--
      this.#follow()
    }
  }

  /** Closes the view that lies over the app; false when there is none. The back key comes here first. */
  closeTop(): boolean {
    const close = this.#closers.at(-1)
    close?.()
    return close !== undefined
  }

  #closeOnBack(close?: () => void): () => void {
    if (!close) return () => {}
    this.#closers.push(close)
    return () => void this.#closers.splice(this.#closers.indexOf(close), 1)
  }

  #follow(): void {
    const isAway = document.visibilityState === 'hidden' || this.#others > 0
    this.#goTo(isAway ? 'paused' : this.#covers > 0 ? 'inactive' : 'resumed')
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
