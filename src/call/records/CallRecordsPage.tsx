import { useEffect } from 'react'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { TitledPage } from '~/ui/controls/TitledPage'
import { CallRecordList } from './CallRecordList'
import { reloadCallRecords } from './CallRecordListNotifier'

/** The page with the user's past calls. */
export default function CallRecordsPage({ title }: { title: string }) {
  useEffect(() => {
    conversationList().clearCallRecordDot()
    reloadCallRecords()
  }, [])
  return (
    <TitledPage title={title}>
      <CallRecordList />
    </TitledPage>
  )
}
