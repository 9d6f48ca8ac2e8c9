import { moments } from './moments'
import { Notifier } from './Notifier'
import { latest } from './signals'

export type AsyncState<T> =
  | { readonly phase: 'idle' | 'loading'; readonly data: null; readonly error?: undefined }
  | { readonly phase: 'data'; readonly data: T; readonly error?: undefined }
  | { readonly phase: 'error'; readonly data: null; readonly error: unknown }

/**
 * Holds one thing that is loaded as a whole. Of several loads the last one counts, and a failure never removes old
 * data. After a failure the thing is loaded again once the network is back.
 */
export class AsyncNotifier<T> extends Notifier<AsyncState<T>> {
  readonly #fetch
  readonly #loads
  #running: Promise<void> = Promise.resolve()
  /** Whether the data are still an earlier run's, since the service has not answered yet. */
  #isKept: boolean
  /** Why the last load has failed; null while it runs, and when it hasn't. */
  #failure: unknown = null

  /**
   * `owner` ends with the login session or the page to which the thing belongs. `kept` is what an earlier run has
   * shown; the user sees it until the first load has ended.
   */
  constructor(fetch: (signal: AbortSignal) => Promise<T>, owner: AbortSignal, kept: T | null = null) {
    super(kept === null ? { phase: 'idle', data: null } : { phase: 'data', data: kept })
    this.#isKept = kept !== null
    this.#fetch = fetch
    this.#loads = latest(owner)
  }

  /** Loads; the phase is "loading" only while there are no data. Joins a first load that is running. */
  async refresh(): Promise<void> {
    if (this.state.phase === 'loading') return this.#running
    if (this.state.phase !== 'data') this.publish({ phase: 'loading', data: null })
    await this.#run()
  }

  /** Loads while the old data stay in sight. Does nothing during a first load. */
  async load(): Promise<void> {
    if (this.state.phase !== 'loading') await this.#run()
  }

  /** The same for a user who asks for newer data by a pull: rejects when there are none. */
  async pull(): Promise<void> {
    await this.load()
    if (this.#failure) throw this.#failure
  }

  /** Loads after a change. The answer of a running load may be older than the change, and is dropped. */
  async reloadChanged(): Promise<void> {
    if (this.state.phase !== 'idle') await this.#run()
  }

  async loadIfNeeded(): Promise<void> {
    if (this.#isKept || this.state.phase !== 'data') await this.refresh()
  }

  /** Waits for the load that is under way, and for those that take its place. */
  async settled(): Promise<void> {
    const running = this.#running
    await running
    if (running !== this.#running) await this.settled()
  }

  /** Drops the answer of a running load, which may be older than a change that is shown already. */
  protected dropLoad(): void {
    this.#loads.abort()
  }

  #run(): Promise<void> {
    this.#running = this.#loadOnce()
    return this.#running
  }

  async #loadOnce(): Promise<void> {
    const signal = this.#loads.next()
    this.#failure = null
    try {
      const data = await this.#fetch(signal)
      if (signal.aborted) return
      this.#isKept = false
      this.publish({ phase: 'data', data })
    } catch (error) {
      if (signal.aborted) return
      this.#failure = error
      // The next load aborts this signal, and with it the wait for the network.
      moments.networkBack.add(() => this.refresh(), { signal })
      if (this.state.phase !== 'data') this.publish({ phase: 'error', data: null, error })
    }
  }
}
