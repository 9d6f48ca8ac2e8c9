import type { Lifecycle, LifecycleState } from '../Platform'
import { Listeners, type Listening } from '../untilStopped'

const DEPTH: LifecycleState[] = ['resumed', 'inactive', 'hidden', 'paused']

/**
 * The life cycle of a phone app, told from the page's visibility. As on a phone every state between is
 * passed: resumed, inactive, hidden, paused, and the same way back.
 */
export class BrowserLifecycle implements Lifecycle {
  #state: LifecycleState = document.visibilityState === 'hidden' ? 'paused' : 'resumed'
  readonly #listeners = new Listeners<[LifecycleState]>()
  /** System dialogs that lie over the app. */
  #covers = 0
  /** What the back key closes: other apps, and system dialogs that can be left. */
  readonly #closers: (() => void)[] = []
  /** Other apps that the user has been sent to. */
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

  /** The app is inactive until the returned function is called. `close` is what the back key does. */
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

  /** The app is in the background until the returned function is called. `close` is what the back key does. */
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

  /** The back key goes to what lies over the app; false when that is nothing. */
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
