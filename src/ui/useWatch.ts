import { useCallback, useRef, useSyncExternalStore } from 'react'
import type { Watchable } from '~/core/Notifier'
import { userScope } from '~/core/userScope'

/**
 * Watches a part of a holder's state and redraws only when that part changes (compared field by field).
 * For a holder made through `perUser` pass the function itself, so that the view follows a change of the user:
 *
 *     const unread = useWatch(conversationList, (state) => state.unread)
 */
export function useWatch<S>(holder: Watchable<S> | (() => Watchable<S>)): S
export function useWatch<S, T>(holder: Watchable<S> | (() => Watchable<S>), select: (state: S) => T): T
export function useWatch<S, T>(
  holder: Watchable<S> | (() => Watchable<S>),
  select: (state: S) => T = (state) => state as unknown as T,
): T {
  const subscribe = useCallback(
    (changed: () => void) => {
      if (typeof holder !== 'function') return holder.subscribe(changed)
      let stop = holder().subscribe(changed)
      const stopScope = userScope.onEnd(() => {
        stop()
        stop = holder().subscribe(changed)
        changed()
      })
      return () => {
        stop()
        stopScope()
      }
    },
    [holder],
  )
  const last = useRef<{ part: T } | null>(null)
  const read = () => {
    const part = select((typeof holder === 'function' ? holder() : holder).state)
    if (last.current && sameParts(last.current.part, part)) return last.current.part
    last.current = { part }
    return part
  }
  return useSyncExternalStore(subscribe, read, read)
}

function sameParts(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if (Object.getPrototypeOf(a) !== Object.getPrototypeOf(b)) return false
  const keys = Object.keys(a) as (keyof typeof a)[]
  return keys.length === Object.keys(b).length && keys.every((key) => key in b && Object.is(a[key], b[key]))
}
