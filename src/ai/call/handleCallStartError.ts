import { showAiChatPaySheet } from '~/ai/public'
import { offerOwnVerification } from '~/call/placing/verificationDialogs'
import { ApiError } from '~/net/ApiError'
import { showErrorToastOnce } from '~/net/errorToast'
import { showToast } from '~/ui/feedback/toast'
import { showRechargeFastBottomSheet } from '~/wallet/public'

/** Tells the user why a companion can't be called or doesn't answer, and offers what helps, such as coins. */
export async function handleCallStartError(
  error: unknown,
  robotId: number,
  signal: AbortSignal,
): Promise<void> {
  if (!(error instanceof ApiError)) return showToast('发起通话失败，请重试')
  switch (error.code) {
    case 1001:
    case 1011:
      await showRechargeFastBottomSheet(0, '余额不足')
      return
    case 1005:
      return offerOwnVerification(false, signal)
    case 1401:
      return showToast('亲密等级达到lv3才能语音通话哦')
    case 2502:
      await showAiChatPaySheet(robotId)
      return
    default:
      showErrorToastOnce(error)
  }
}
