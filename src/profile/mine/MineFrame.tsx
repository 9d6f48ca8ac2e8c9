import { type ReactNode, useEffect } from 'react'
import { moments } from '~/core/moments'
import { StatusView } from '~/ui/feedback/StatusView'
import { PullToRefresh } from '~/ui/lists/PullToRefresh'
import { useMoments } from '~/ui/useMoments'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { mineInfoProvider } from './MineInfoNotifier'
import css from './MinePage.module.css'
import type { UserDetailInfo } from './UserDetailInfo'

/** Loads what the mine page shows, and draws it once it is there. */
export function MineFrame({ children }: { children: (info: UserDetailInfo) => ReactNode }) {
  const { phase, data: info, error } = useWatch(mineInfoProvider)
  const isShown = useShown()
  // Loaded anew whenever the page comes back into sight: the user may have changed its data on other pages, and another
  // day may have begun.
  useEffect(() => {
    if (isShown) void mineInfoProvider().refresh()
  }, [isShown])
  const { membershipChanged, coinsBought, signedIn } = moments
  useMoments([membershipChanged, coinsBought, signedIn], () => mineInfoProvider().load())

  if (phase === 'error')
    return <StatusView kind="error" error={error} onButton={() => mineInfoProvider().refresh()} />
  if (!info) return <StatusView kind="loading" message="加载中.." />
  return (
    <PullToRefresh onRefresh={() => mineInfoProvider().pull()} className={css.page}>
      {children(info)}
    </PullToRefresh>
  )
}
