import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { TitledPage } from '~/ui/controls/TitledPage'
import { CallRecordList } from './CallRecordList'

/** The past calls on a page of their own. */
export default function CallRecordsPage({ title }: { title: string }) {
  useEffect(() => conversationList().clearCallRecordDot(), [])
  return (
    <TitledPage title={title}>
      <CallRecordList />
    </TitledPage>
  )
}
