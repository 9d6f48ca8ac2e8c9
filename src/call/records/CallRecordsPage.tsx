import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { NavBar } from '~/ui/controls/NavBar'
import { CallRecordList } from './CallRecordList'
import css from './CallRecordsPage.module.css'

/** The past calls on a page of their own. */
export default function CallRecordsPage({ title }: { title: string }) {
  useEffect(() => conversationList().clearCallRecordDot(), [])
  return (
    <div className={css.page}>
      <NavBar title={title} />
      <CallRecordList />
    </div>
  )
}
