import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { NavBar } from '~/ui/controls/NavBar'
import { CloseFriendsList } from './CloseFriendsList'
import css from './CloseFriendsPage.module.css'

/** The close friends on a page of their own. */
export default function CloseFriendsPage({ title }: { title: string }) {
  useEffect(() => conversationList().clearRelationDot(), [])
  return (
    <div className={css.page}>
      <NavBar title={title} />
      <CloseFriendsList />
    </div>
  )
}
