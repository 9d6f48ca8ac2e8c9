import { type ReactNode, useEffect } from 'react'
import type { AsyncNotifier } from '~/core/AsyncNotifier'
import { moments } from '~/core/moments'
import { StatusView } from '~/ui/feedback/StatusView'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { useMoments } from '~/ui/useMoments'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'

/** The content of a tab once its data is loaded. After a failure a button loads it again. */
export function Loaded<T>({ of, children }: { of: AsyncNotifier<T>; children: (data: T) => ReactNode }) {
  const { phase, data, error } = useWatch(of)
  const active = useActive()
  useEffect(() => {
    if (active) void of.refresh()
  }, [of, active])
  useMoments([moments.userBack], () => of.load())
  if (phase === 'error') return <StatusView kind="error" error={error} onButton={() => of.refresh()} />
  return data === null ? <LoadingIndicatorView /> : children(data)
}
