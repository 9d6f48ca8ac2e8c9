import { useRef, useState } from 'react'
import { guarded } from '~/core/guarded'
import { useWatch } from './useWatch'

/**
 * An action behind a button: a second tap while it runs is ignored, and the user is told of a failure.
 *
 *     const [save, saving] = useGuarded(async () => profile().save(text))
 */
export function useGuarded<A extends unknown[], R>(
  action: (...args: A) => Promise<R> | R,
  failed?: (error: unknown) => void,
): [run: (...args: A) => Promise<R | undefined>, busy: boolean] {
  const latest = useRef({ action, failed })
  latest.current = { action, failed }
  const [run] = useState(() => {
    const current = (...args: A) => latest.current.action(...args)
    return failed ? guarded(current, (error) => latest.current.failed?.(error)) : guarded(current)
  })
  return [run, useWatch(run.busy)]
}
