import { createStore, type StoreApi } from 'zustand/vanilla'
import { type Listening, untilStopped } from '~/platform/untilStopped'

/** What a view can watch: one immutable state, and a call for each new state. */
export interface Watchable<S> {
  readonly state: S
  /**
   * Runs the listener whenever the state is replaced, before the replacing code goes on. Returns a function that stops
   * it.
   */
  subscribe(listener: (state: S, previous: S) => void): () => void
}

/**
 * Base of the state holders. A holder keeps one immutable state and replaces it; it knows no view.
 * Methods that wait for something take or hold an `AbortSignal` and look at it before they publish.
 */
export abstract class Notifier<S> implements Watchable<S> {
  readonly #store: StoreApi<S>

  constructor(initial: S) {
    this.#store = createStore<S>(() => initial)
  }

  get state(): S {
    return this.#store.getState()
  }

  /** Runs the listener for each new state until the returned function is called or the signal aborts. */
  subscribe(listener: (state: S, previous: S) => void, listening: Listening = {}): () => void {
    return untilStopped(listening, () => this.#store.subscribe(listener))
  }

  protected publish(next: S): void {
    this.#store.setState(next, true)
  }

  /** Replaces the state by a copy with some fields changed. */
  protected patch(fields: Partial<S>): void {
    this.publish({ ...this.state, ...fields })
  }
}

/** A single value that anyone may replace, such as the id of the logged-in user. */
export class Value<T> extends Notifier<T> {
  set(value: T): void {
    if (!Object.is(value, this.state)) this.publish(value)
  }
}

/** Resolves once one of the states is replaced. Rejects when the signal aborts. */
export async function nextChange(states: readonly Notifier<unknown>[], signal?: AbortSignal): Promise<void> {
  signal?.throwIfAborted()
  const change = new AbortController()
  const end = signal ? AbortSignal.any([signal, change.signal]) : change.signal
  for (const state of states) state.subscribe(() => change.abort(), { signal: end })
  await new Promise((resolve) => end.addEventListener('abort', resolve, { once: true }))
  signal?.throwIfAborted()
}
