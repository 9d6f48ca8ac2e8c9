import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { TitledPage } from '~/ui/controls/TitledPage'
import { CloseFriendsList } from './CloseFriendsList'

/** The list of close friends as a page. */
export default function CloseFriendsPage({ title }: { title: string }) {
  useEffect(() => conversationList().clearRelationDot(), [])
  return (
    <TitledPage title={title}>
      <CloseFriendsList />
    </TitledPage>
  )
}
