import { useCallback, useEffect, useState } from 'react'
import { platform } from '~/platform/current'
import { isAllowed, type PermissionKind } from '~/platform/Platform'

type Granted = Partial<Record<PermissionKind, boolean>>

/** Gives what the phone allows the app, and a function that asks anew. Asks anew when the user comes back, too. */
export function usePermissions(kinds: readonly PermissionKind[]): [Granted, () => Promise<void>] {
  const [granted, setGranted] = useState<Granted>({})
  const [wanted] = useState(kinds)
  const ask = useCallback(async () => {
    const answers = wanted.map(async (kind) => {
      const status = await platform.permissions.status(kind).catch(() => undefined)
      return [kind, isAllowed(status)] as const
    })
    setGranted(Object.fromEntries(await Promise.all(answers)))
  }, [wanted])
  useEffect(() => {
    void ask()
    return platform.lifecycle.subscribe((state) => {
      if (state === 'resumed') void ask()
    })
  }, [ask])
  return [granted, ask]
}
