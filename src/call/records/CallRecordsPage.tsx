import { TitledPage } from '~/ui/controls/TitledPage'
import { CallRecordList } from './CallRecordList'

/** The page with the user's past calls. */
export default function CallRecordsPage({ title }: { title: string }) {
  return (
    <TitledPage title={title}>
      <CallRecordList />
    </TitledPage>
  )
}
