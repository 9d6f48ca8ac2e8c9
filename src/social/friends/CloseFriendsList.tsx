import { useContext, useEffect } from 'react'
import { openChat } from '~/chat/public'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { goMainTab } from '~/navigation/goMainTab'
import { openPersonalHome } from '~/profile/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { PagedListView } from '~/ui/lists/PagedListView'
import { useMoments } from '~/ui/useMoments'
import { TabContext, useActive } from '~/ui/useShown'
import { CloseFriendRow } from './CloseFriendRow'
import type { ContactUser } from './ContactUser'
import { relationList } from './RelationListNotifier'

/**
 * The close friends, as they are when the user comes to their tab. Whoever comes back from another page keeps their place in
 * the list, if there is any friend in it. `selected` is false while another sub tab is shown.
 */
export function CloseFriendsList({ selected = true }: { selected?: boolean }) {
  const isTabShown = useContext(TabContext) && selected
  const isInSight = useActive() && selected
  useEffect(() => void (selected && relationList().reload()), [selected])
  useEffect(() => {
    // Back from another main tab, whoever has scrolled beyond the first friends would find only those, and lose their place.
    const hasScrolledOn = relationList().state.action === 'loadMore'
    if (isTabShown && !hasScrolledOn) void relationList().reload()
  }, [isTabShown])
  useEffect(() => {
    if (isInSight && relationList().state.items.length === 0) void relationList().reload()
  }, [isInSight])
  useMoments([moments.userBackLater], () => relationList().renew())
  return (
    <PagedListView
      list={relationList}
      end={null}
      empty={
        <StatusView
          kind="empty"
          message="暂无密友,快去撩几个~"
          buttonText="去看看"
          onButton={() => goMainTab('home')}
        />
      }
    >
      {(user) => (
        <CloseFriendRow
          user={user}
          onTap={() => openPersonalHome(user.userId)}
          onChat={() => openChat(String(user.userId), { nickname: user.nickname })}
          onLongPress={() => offerToDismiss(user)}
        />
      )}
    </PagedListView>
  )
}

function offerToDismiss(user: ContactUser) {
  const { signal } = userScope
  const dismiss = async () => {
    const sure = await showConfirmDialog(
      `删除【${user.nickname}】后亲密度将清零，删除后将通知对方你已将他删除密友，确定删除吗?`,
      { title: '提示', verticalButtons: false, signal },
    )
    if (!sure) return
    try {
      await relationList().dismiss(user.userId)
      showToast('删除成功')
    } catch (error) {
      tellFailure(error, '删除失败: ', signal)
    }
  }
  void showActionSheet([{ text: '删除密友', highlighted: true, action: dismiss }], { signal })
}
