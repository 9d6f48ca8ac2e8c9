import { leftPickers } from '~/platform/leftPickers'
import { Value, type Watchable } from './Notifier'
import { shell } from './shell'
import { isAbort } from './signals'

/** An action behind a button: while it runs, further calls are ignored. */
export interface Guarded<A extends unknown[], R> {
  /** Runs the action and gives its result; undefined when the call was ignored or the action failed. Never rejects. */
  (...args: A): Promise<R | undefined>
  readonly busy: Watchable<boolean>
}

/**
 * Makes an action that runs once at a time. `failed` gets its error; without it the user is told of the failure. An
 * action that may wait in vain for a file runs anew when it is called again.
 */
export function guarded<A extends unknown[], R>(
  action: (...args: A) => Promise<R> | R,
  failed: (error: unknown) => void = (error) => shell.actionFailed(error),
): Guarded<A, R> {
  const busy = new Value(false)
  let startedAt = 0
  let latest = 0
  const waitsForFile = () => [...leftPickers].some(({ openedAt }) => openedAt >= startedAt)
  const run = async (...args: A): Promise<R | undefined> => {
    if (busy.state && !waitsForFile()) return undefined
    const number = ++latest
    startedAt = performance.now()
    busy.set(true)
    try {
      return await action(...args)
    } catch (error) {
      if (!isAbort(error)) failed(error)
      return undefined
    } finally {
      if (number === latest) busy.set(false)
    }
  }
  return Object.assign(run, { busy })
}
