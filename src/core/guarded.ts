import { Value, type Watchable } from './Notifier'
import { shell } from './shell'
import { isAbort } from './signals'

/** An action behind a button: a second run while one is under way is ignored. */
export interface Guarded<A extends unknown[], R> {
  /** Gives the action's result; nothing when it was ignored or failed. Never rejects. */
  (...args: A): Promise<R | undefined>
  readonly busy: Watchable<boolean>
}

/** `failed` hears of a failure in place of the user. */
export function guarded<A extends unknown[], R>(
  action: (...args: A) => Promise<R> | R,
  failed: (error: unknown) => void = (error) => shell.actionFailed(error),
): Guarded<A, R> {
  const busy = new Value(false)
  const run = async (...args: A): Promise<R | undefined> => {
    if (busy.state) return undefined
    busy.set(true)
    try {
      return await action(...args)
    } catch (error) {
      if (!isAbort(error)) failed(error)
      return undefined
    } finally {
      busy.set(false)
    }
  }
  return Object.assign(run, { busy })
}
