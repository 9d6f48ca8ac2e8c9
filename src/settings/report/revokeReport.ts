import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { reportApi } from './reportApi'

/**
 * Withdraws a report, and tells the user how that went. After a failure, too, the report may no longer stand as it did:
 * the answer was lost, or it has been decided.
 */
export async function revokeReport(reportId: string, page: AbortSignal): Promise<void> {
  try {
    await reportApi.revokeReport({ reportId })
    if (!page.aborted) showToast('已撤销举报')
  } catch (error) {
    // Also to a user who has left the page by now: they take the report for withdrawn.
    tellFailure(error, '撤销失败: ')
  }
}
