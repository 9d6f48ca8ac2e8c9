import { log } from '~/platform/log'
import { type Listening, untilStopped } from '~/platform/untilStopped'

type Handler<T> = (payload: T) => void

/**
 * Passes events to the handlers of their kind, in the order of subscription. One handler's failure does not stop the
 * others.
 */
export class EventBus<Events extends object> {
  readonly #handlers = new Map<keyof Events, Set<{ handle: Handler<never> }>>()

  publish<K extends keyof Events>(kind: K, payload: Events[K]): void {
    for (const { handle } of [...(this.#handlers.get(kind) ?? [])]) {
      try {
        ;(handle as Handler<Events[K]>)(payload)
      } catch (error) {
        log.error(`A handler of ${String(kind)} failed`, error)
      }
    }
  }

  /** Runs the handler for each event of this kind until the returned function is called or the signal aborts. */
  subscribe<K extends keyof Events>(
    kind: K,
    handle: Handler<Events[K]>,
    listening: Listening = {},
  ): () => void {
    return untilStopped(listening, () => {
      const entry = { handle: handle as Handler<never> }
      const handlers = this.#handlers.get(kind) ?? new Set()
      this.#handlers.set(kind, handlers.add(entry))
      return () => handlers.delete(entry)
    })
  }
}
