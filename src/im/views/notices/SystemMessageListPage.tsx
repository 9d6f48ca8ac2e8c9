import { type ComponentType, useEffect, useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { NavBar } from '~/ui/controls/NavBar'
import { PagedListView } from '~/ui/lists/PagedListView'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { conversationList } from '../../conversations/ConversationListNotifier'
import { SystemMessageListNotifier } from '../../conversations/SystemMessageListNotifier'
import type { ChatMessage } from '../../models/ChatMessage'
import { noticeSenderStyleOf } from '../noticeSenders'
import { ActionNoticeItem } from './ActionNoticeItem'
import { FriendNoticeItem } from './FriendNoticeItem'
import css from './SystemMessageListPage.module.css'
import { SystemNoticeItem } from './SystemNoticeItem'

const items: Readonly<Record<string, ComponentType<{ message: ChatMessage }>>> = {
  friendNoticeSender: FriendNoticeItem,
  commentNoticeSender: ActionNoticeItem,
  praiseNoticeSender: ActionNoticeItem,
}

/** The page with the notices of one of the service's accounts. */
export default function SystemMessageListPage({ targetId }: { targetId: string }) {
  const { signal } = usePage()
  const [list] = useState(() => new SystemMessageListNotifier(targetId, signal))
  useEffect(() => list.follow(), [list])
  useReadWhileShown(targetId)
  const Item = items[targetId] ?? SystemNoticeItem
  return (
    <div className={css.page} data-sender={targetId}>
      <NavBar title={noticeSenderStyleOf(targetId)?.title ?? '系统消息'} />
      <PagedListView list={list} empty="暂无消息" end={null} padding={{ bottom: 16 }}>
        {(message) => <Item message={message} />}
      </PagedListView>
    </div>
  )
}

/** Marks the notices as read, but only while the user can see them. */
function useReadWhileShown(targetId: string): void {
  const isShown = useShown()
  const newestUnread = useWatch(conversationList, ({ conversations }) => {
    const notices = conversations.find(({ conversation }) => conversation.targetId === targetId)?.conversation
    return notices && notices.unreadCount > 0 ? notices.lastMessage?.uid : undefined
  })
  useEffect(() => {
    if (isShown && newestUnread) void conversationList().clearUnread(targetId)
  }, [isShown, newestUnread, targetId])
}
