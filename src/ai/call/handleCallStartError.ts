import { showAiChatPaySheet } from '~/ai/public'
import { offerOwnVerification } from '~/call/placing/verificationDialogs'
import { ApiError } from '~/net/ApiError'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { showRechargeFastBottomSheet } from '~/wallet/public'

/**
 * Tells the user why a companion can't be called or doesn't answer, and offers what helps, such as coins. Gives whether
 * they have paid.
 */
export async function handleCallStartError(
  error: unknown,
  robotId: number,
  signal: AbortSignal,
): Promise<boolean> {
  const code = error instanceof ApiError ? error.code : null
  if (code === 1001 || code === 1011) return showRechargeFastBottomSheet(0, '余额不足')
  if (code === 2502) return showAiChatPaySheet(robotId)
  if (code === 1005) await offerOwnVerification(false, signal)
  else if (code === 1401) showToast('亲密等级达到lv3才能语音通话哦')
  else tellFailure(error, '发起通话失败，请重试')
  return false
}
