import { useEffect, useState } from 'react'
import type { AsyncNotifier, AsyncState } from '~/core/AsyncNotifier'
import { TransportError } from '~/net/TransportError'
import { isJustTold } from '~/net/toldFailures'
import { tellFailure } from '~/ui/feedback/errors'
import { useRetryAfterOutage } from '~/ui/useRetryAfterOutage'
import { useWatch } from '~/ui/useWatch'
import { usePage } from './usePage'

/**
 * Loads what a page shows when it opens. After a failure the user reads `notLoaded` and the reason; null when the page
 * shows the failure in another way.
 *
 *     const [state, levels] = usePageLoad((page) => new AsyncNotifier(loadLevels, page))
 */
export function usePageLoad<T, Holder extends AsyncNotifier<T>>(
  create: (page: AbortSignal) => Holder & AsyncNotifier<T>,
  notLoaded: string | null = '加载失败: ',
): [AsyncState<T>, Holder] {
  const { signal } = usePage()
  const [holder] = useState(() => create(signal))
  const state: AsyncState<T> = useWatch(holder)
  useEffect(() => void holder.refresh(), [holder])
  useRetryAfterOutage(state.error, () => holder.refresh())
  const failure = state.phase === 'error' ? state.error : null
  useEffect(() => {
    const isKnown = failure instanceof TransportError && isJustTold(failure)
    if (failure && notLoaded !== null && !isKnown) tellFailure(failure, notLoaded)
  }, [failure, notLoaded])
  return [state, holder]
}
