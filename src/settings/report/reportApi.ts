import { at, flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { isAiRobotUserId } from '~/im/userIds'
import { post } from '~/net/endpoint'
import { TransportError } from '~/net/TransportError'

/** A reason for which people can be reported. */
export const ReportTypeItem = record('ReportTypeItem', {
  name: at('itemName', text()),
  value: at('itemValue', text()),
})
export type ReportTypeItem = RecordOf<typeof ReportTypeItem>

/** A chat message that goes with a report. */
export const ReportEvidenceItem = record('ReportEvidenceItem', {
  /** The id of the message's sender. */
  userId: text(),
  content_type: text(),
  content: text(),
  sendTime: text(),
})
export type ReportEvidenceItem = RecordOf<typeof ReportEvidenceItem>

/** A report, as its author or the reported user reads it. */
export const ReportRecord = record('ReportRecord', {
  reportId: text(),
  statusName: text(),
  statusContent: text(),
  /** "Processing", "Wait", "Sober" or "Done". */
  status: text(),
  /** The result of a report that is "Done": "Enable" when it was justified, "Disable" when it wasn't. */
  effect: text(),
  /** The id of the case in which the author gets coins back; 0 when there is none. */
  recoverId: int(),
  /** The time in words, ready to show. */
  createTime: text(),
  targetUserId: int(),
  targetNickName: text(),
  targetHeadPic: text(),
  reportType: text(),
  detail: text(),
  pics: list(text()),
  /** Whether there is something that the user can do about the report. */
  operate: flag(),
  isShowTag: flag(),
})
export type ReportRecord = RecordOf<typeof ReportRecord>

export const ReportHome = record('ReportHome', {
  adList: list(AdItem),
  hasRecover: flag(),
  /** Whether there is a new report against the user, or news of an older one. */
  reportUserTag: flag(),
})

const ReportPage = record('ReportPage', { list: list(ReportRecord) })
interface Paging {
  readonly offset: number
  readonly limit: number
}

interface ReportBody {
  readonly userId: number
  readonly reportType: string
  readonly detail: string
  /** The storage keys of the pictures, joined by ",". */
  readonly pics?: string
  readonly chatContents?: readonly ReportEvidenceItem[]
}

export const reportApi = {
  queryReportHome: post('social/friend/relation/report/home', ReportHome),
  queryCreatedReports: post('social/friend/relation/report/creator', ReportPage).takes<Paging>(),
  queryReportsAgainstMe: post('social/friend/relation/report/user', ReportPage).takes<Paging>(),
  queryRecoverList: post('social/friend/relation/report/recover/list', ReportPage).takes<Paging>(),
  queryReportDetail: post('social/friend/relation/report/detail', ReportRecord).takes<{
    reportId: string
  }>(),
  revokeReport: post('social/friend/relation/report/revoke').takes<{
    reportId: string
  }>(),
  queryReportTypes: post('social/friend/relation/reportTypeList'),
  submitUserReport: post('social/friend/relation/report').takes<ReportBody>(),
  submitAiReport: post('social/ai/report/create').takes<ReportBody>(),
}

const types = list(object(ReportTypeItem))

export async function loadReportTypes(signal: AbortSignal): Promise<ReportTypeItem[]> {
  const answer = await reportApi.queryReportTypes({}, { signal })
  const items = answer && typeof answer === 'object' && 'data' in answer ? answer.data : answer
  return types
    .read(Array.isArray(items) ? items : [])
    .filter((item) => item !== null && item.name !== '' && item.value !== '') as ReportTypeItem[]
}

/**
 * Sends a report. Reports on AI companions have an address of their own. After a lost answer looks whether the service
 * has a new report on the person: nobody should have to file it twice.
 */
export async function submitReport(report: ReportBody, signal: AbortSignal): Promise<void> {
  const submit = isAiRobotUserId(String(report.userId))
    ? reportApi.submitAiReport
    : reportApi.submitUserReport
  const before = await reportsOn(report.userId, signal)
  try {
    await submit(report, { signal })
  } catch (error) {
    const now = error instanceof TransportError && before ? await reportsOn(report.userId, signal) : null
    if (!now?.some((id) => !before?.includes(id))) throw error
  }
}

/** The ids of the user's latest reports on a person; null when the service can't be asked. */
const reportsOn = (userId: number, signal: AbortSignal): Promise<string[] | null> =>
  reportApi.queryCreatedReports({ offset: 0, limit: 20 }, { signal }).then(
    ({ list }) => list.filter((one) => one.targetUserId === userId).map(({ reportId }) => reportId),
    () => null,
  )
