import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { reportApi } from './reportApi'

/** Withdraws a report and tells the user. Gives true when it is withdrawn and the page is still open. */
export async function revokeReport(reportId: string, page: AbortSignal): Promise<boolean> {
  try {
    await reportApi.revokeReport({ reportId })
    if (!page.aborted) showToast('已撤销举报')
    return !page.aborted
  } catch (error) {
    tellFailure(error, '撤销失败: ', page)
    return false
  }
}
