import { parseString } from '~/core/json'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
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
    await takeBack(parseString(data?.token))
    if (!page.aborted) showToast('撤回注销成功，请重新登录')
  } catch (error) {
    tellFailure(error, '撤回注销失败，请稍后重试')
  }
}

/** Takes a deletion back. After a lost answer a refusal says that it has been taken back: the token counts only once. */
async function takeBack(token: string): Promise<void> {
  const send = () => loginApi.revokeDestroy({ message: token })
  try {
    await send()
  } catch (lost) {
    if (!(lost instanceof TransportError)) throw lost
    await send().catch((error) => {
      if (!(error instanceof ApiError)) throw error
    })
  }
}
