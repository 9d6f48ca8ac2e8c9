import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { showBanNotice } from './showBanNotice'
import { showCancellationPendingDialog } from './showCancellationPendingDialog'

const BANNED = 1113
const CANCELLATION_PENDING = 1114

/** Tells the user why the login has failed. `page` is the login page's signal. */
export async function showLoginFailure(
  error: unknown,
  failureText: string,
  page: AbortSignal,
): Promise<void> {
  if (page.aborted) return
  log.error('登录失败: ', error)
  const refusal = error instanceof Error && error.cause instanceof ApiError ? error.cause : error
  if (refusal instanceof ApiError && refusal.code === BANNED) return showBanNotice(refusal, page)
  if (refusal instanceof ApiError && refusal.code === CANCELLATION_PENDING)
    return showCancellationPendingDialog(refusal, page)
  showToast(error instanceof TransportError ? transportFailure(error) : failureText, 3000)
}

/** The service has not refused the login: the SMS code may have been right. */
function transportFailure({ kind }: TransportError): string {
  switch (kind) {
    case 'connectionError':
      return '网络连接失败，请检查网络'
    case 'connectionTimeout':
    case 'receiveTimeout':
      return '请求超时，请重试'
    default:
      return '登录失败，请稍后重试'
  }
}
