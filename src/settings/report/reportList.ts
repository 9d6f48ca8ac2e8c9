import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { type ReportRecord, reportApi } from './reportApi'

/** The three lists: reports by the user, reports against the user, and coins that were given back. */
export type ReportListKind = 'MineReport' | 'OtherReport' | 'CatchBack'

const PAGE = 20
const requests = {
  MineReport: reportApi.queryCreatedReports,
  OtherReport: reportApi.queryReportsAgainstMe,
  CatchBack: reportApi.queryRecoverList,
}

export const reportList = (kind: ReportListKind, page: AbortSignal): PagedListNotifier<ReportRecord> =>
  new PagedListNotifier<ReportRecord>({
    signal: page,
    identity: ({ reportId }) => reportId,
    async fetch(offset) {
      const { list } = await requests[kind]({ offset, limit: PAGE }, { signal: page })
      return { items: list, hasMore: list.length >= PAGE }
    },
  })
