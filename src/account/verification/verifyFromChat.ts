import { ApiError } from '~/net/ApiError'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { openRealPeopleAuth } from '../public'
import { announceVerified } from './announceVerified'
import { verificationApi } from './verificationApi'

/** The code of a refusal: the user has to change their portrait first. The caller tells them so. */
export const CHANGE_PORTRAIT_FIRST = 1301

/** Opens the face check after a reminder in a chat, or passes it at once where the service needs none. */
export async function startRealPersonVerificationFromChat(
  page: AbortSignal,
  failed: (error: unknown) => void,
): Promise<void> {
  const request = { authType: 'RealHead' } as const
  try {
    const { need } = await verificationApi.getCertificationToken(request)
    if (!need) {
      await verificationApi.saveCertificationResult(request)
      announceVerified()
    }
    if (page.aborted) return
    if (need) void openRealPeopleAuth()
    else showToast('认证成功')
  } catch (error) {
    failed(error)
    if (!(error instanceof ApiError)) tellFailure(error, '网络异常，请稍后重试', page)
    else if (error.code !== CHANGE_PORTRAIT_FIRST) tellFailure(error, '', page)
  }
}
