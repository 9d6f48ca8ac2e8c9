import { showAiChatPaySheet } from '~/ai/public'
import { offerOwnVerification } from '~/call/placing/verificationDialogs'
import { ApiError } from '~/net/ApiError'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { showRechargeFastBottomSheet } from '~/wallet/public'

/**
 * Tells the user why a companion can't be called or doesn't answer, and offers what helps, such as coins. Gives whether
 * they have paid. Once `here` has aborted they only read why: nothing is sold over the next page, or a call.
 */
export async function handleCallStartError(
  error: unknown,
  robotId: number,
  signal: AbortSignal,
  here = layers.here,
): Promise<boolean> {
  const code = error instanceof ApiError ? error.code : null
  if (code === 1001 || code === 1011) {
    if (!here.aborted) return showRechargeFastBottomSheet(0, '余额不足')
    showToast('余额不足')
  } else if (code === 2502 && !here.aborted) return showAiChatPaySheet(robotId)
  else if (code === 1005) await offerOwnVerification(false, signal)
  else if (code === 1401) showToast('亲密等级达到lv3才能语音通话哦')
  else tellFailure(error, '发起通话失败，请重试')
  return false
}
