import { at, list, object, type RecordOf, record, text } from '~/core/record'
import { isAiRobotUserId } from '~/im/userIds'
import { post } from '~/net/endpoint'

/** What somebody can be reported for. */
export const ReportTypeItem = record('ReportTypeItem', {
  name: at('itemName', text()),
  value: at('itemValue', text()),
})
export type ReportTypeItem = RecordOf<typeof ReportTypeItem>

/** A chat message that goes with a report. */
export const ReportEvidenceItem = record('ReportEvidenceItem', {
  /** Of the sender. */
  userId: text(),
  content_type: text(),
  content: text(),
  sendTime: text(),
})
export type ReportEvidenceItem = RecordOf<typeof ReportEvidenceItem>

interface ReportBody {
  readonly userId: number
  readonly reportType: string
  readonly detail: string
  /** Keys of stored pictures, joined by ",". */
  readonly pics?: string
  readonly chatContents?: readonly ReportEvidenceItem[]
}

// Whoever calls tells the user of a failure.
const untoasted = { untoasted: true }
export const reportApi = {
  queryReportTypes: post('social/friend/relation/reportTypeList'),
  submitUserReport: post('social/friend/relation/report', undefined, untoasted).takes<ReportBody>(),
  submitAiReport: post('social/ai/report/create', undefined, untoasted).takes<ReportBody>(),
}

const types = list(object(ReportTypeItem))

export async function loadReportTypes(signal: AbortSignal): Promise<ReportTypeItem[]> {
  const answer = await reportApi.queryReportTypes({}, { signal })
  const items = answer && typeof answer === 'object' && 'data' in answer ? answer.data : answer
  return types
    .read(Array.isArray(items) ? items : [])
    .filter((item) => item !== null && item.name !== '' && item.value !== '') as ReportTypeItem[]
}

/** AI companions are reported elsewhere. */
export async function submitReport(report: ReportBody, signal: AbortSignal): Promise<void> {
  const submit = isAiRobotUserId(String(report.userId))
    ? reportApi.submitAiReport
    : reportApi.submitUserReport
  await submit(report, { signal })
}
