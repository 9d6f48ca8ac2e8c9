import { type Guarded, guarded } from '~/core/guarded'
import { layers } from './layers'

/**
 * Makes an action outside views that asks the service before it opens something. It runs once at a time, until the user
 * leaves the page: then `here` aborts, and whatever they tap next, there or when they are back, runs anew.
 */
export function guardedHere<A extends unknown[], R>(
  action: (here: AbortSignal, ...args: A) => Promise<R> | R,
  failed?: (error: unknown) => void,
): (...args: A) => Promise<R | undefined> {
  const runs = new WeakMap<AbortSignal, Guarded<[AbortSignal, ...A], R>>()
  return (...args) => {
    const { here } = layers
    const run = runs.get(here) ?? guarded(action, failed)
    runs.set(here, run)
    return run(here, ...args)
  }
}
