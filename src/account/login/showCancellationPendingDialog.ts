import { parseString } from '~/core/json'
import type { ApiError } from '~/net/ApiError'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { loginApi } from './loginApi'

/**
 * Tells the user that their account is about to be deleted, and offers to withdraw the deletion. The login stays
 * refused either way; after a withdrawal the user logs in anew.
 */
export async function showCancellationPendingDialog({ data }: ApiError, page: AbortSignal): Promise<void> {
  const withdraw = await showConfirmDialog(parseString(data?.tips) || '该账号正在注销中', {
    title: '温馨提示',
    confirmText: '撤回注销',
    cancelText: '仍要注销',
    signal: page,
  })
  if (!withdraw) return
  try {
    // The service refuses a second request also when it has heard the first. Then the next login simply works.
    await askAgainIfLost(() => loginApi.revokeDestroy({ message: parseString(data?.token) }), page)
    if (!page.aborted) showToast('撤回注销成功，请重新登录')
  } catch (error) {
    tellFailure(error, '撤回注销失败，请稍后重试')
  }
}
