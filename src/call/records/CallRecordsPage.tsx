import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { TitledPage } from '~/ui/controls/TitledPage'
import { CallRecordList } from './CallRecordList'
import { callRecordList } from './CallRecordListNotifier'

/** The page with the user's past calls. */
export default function CallRecordsPage({ title }: { title: string }) {
  useEffect(() => {
    conversationList().clearCallRecordDot()
    void callRecordList().reload()
  }, [])
  return (
    <TitledPage title={title}>
      <CallRecordList />
    </TitledPage>
  )
}
