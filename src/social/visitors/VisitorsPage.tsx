import { useState } from 'react'
import { moments } from '~/core/moments'
import { usePage } from '~/navigation/usePage'
import { TitledPage } from '~/ui/controls/TitledPage'
import { PagedListView } from '~/ui/lists/PagedListView'
import { useMoments } from '~/ui/useMoments'
import { VisitorCard } from './VisitorCard'
import { visitorList } from './visitorList'

/** The people who have looked at the user's home page, the latest first. */
export default function VisitorsPage() {
  const { signal } = usePage()
  const [visitors] = useState(() => visitorList(signal))
  useMoments([moments.membershipChanged], () => visitors.refresh())
  // The service says how long ago each visit was.
  useMoments([moments.userBackLater], () => visitors.renew())
  return (
    <TitledPage title="访客列表">
      <PagedListView
        list={visitors}
        empty="还没有人来看过你"
        failed="加载失败，请稍后重试"
        retryText="重试"
        end={null}
        padding={{ bottom: 'calc(12px + var(--safe-bottom))' }}
      >
        {(visitor) => <VisitorCard visitor={visitor} />}
      </PagedListView>
    </TitledPage>
  )
}
