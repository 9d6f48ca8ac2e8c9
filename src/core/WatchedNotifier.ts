import { log } from '~/platform/log'
import { type Listening, untilStopped } from '~/platform/untilStopped'
import { Notifier } from './Notifier'
import { unawaited } from './signals'

/** Time that a holder lives on without a view: a view that has just closed may be replaced by another. */
const UNUSED_MS = 1000

/**
 * A state holder that lives while it is needed. It begins when somebody first watches it, and ends when nobody watches
 * it and none of its work is running.
 */
export abstract class WatchedNotifier<S> extends Notifier<S> {
  /** Aborts when the holder ends, or the page or login to which it belongs. */
  readonly signal: AbortSignal
  readonly #end = new AbortController()
  #hasBegun = false
  #watchers = 0
  #underWay = 0

  constructor(initial: S, parent: AbortSignal) {
    super(initial)
    this.signal = AbortSignal.any([parent, this.#end.signal])
  }

  /** Whether a view is there; otherwise only its work keeps the holder alive. */
  get isWatched(): boolean {
    return this.#watchers > 0
  }

  override subscribe(listener: (state: S, previous: S) => void, listening: Listening = {}): () => void {
    return untilStopped(listening, () => {
      this.#watchers++
      const stop = super.subscribe(listener)
      if (!this.#hasBegun) {
        this.#hasBegun = true
        this.begin()
      }
      return () => {
        stop()
        this.#watchers--
        this.#endWhenUnused()
      }
    })
  }

  /**
   * Starts to load and to listen. Such work doesn't belong into the constructor, which also runs for views that are
   * never shown.
   */
  protected abstract begin(): void

  /** Keeps the holder alive until the work has ended, even if nobody watches. */
  keepAliveFor(work: Promise<unknown>): void {
    this.#underWay++
    const ended = work.finally(() => {
      this.#underWay--
      this.#endWhenUnused()
    })
    unawaited(ended, (error) => log.error('Work of a state holder failed', error))
  }

  #endWhenUnused(): void {
    const isUnused = () => this.#watchers === 0 && this.#underWay === 0
    if (isUnused())
      setTimeout(() => isUnused() && this.#end.abort(new DOMException('Unused', 'AbortError')), UNUSED_MS)
  }
}
