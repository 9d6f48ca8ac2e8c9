import { type ReactNode, useEffect } from 'react'
import type { AsyncNotifier } from '~/core/AsyncNotifier'
import { StatusView } from '~/ui/feedback/StatusView'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { useWatch } from '~/ui/useWatch'

/** What a tab shows once it has been loaded; a load that fails can be tried again. */
export function Loaded<T>({ of, children }: { of: AsyncNotifier<T>; children: (data: T) => ReactNode }) {
  const { phase, data, error } = useWatch(of)
  useEffect(() => void of.refresh(), [of])
  if (phase === 'error') return <StatusView kind="error" error={error} onButton={() => of.refresh()} />
  return data === null ? <LoadingIndicatorView /> : children(data)
}
