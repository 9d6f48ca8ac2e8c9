import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { whyFailed } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import type { LoginEnd } from './logIn'
import { showBanNotice } from './showBanNotice'
import { showCancellationPendingDialog } from './showCancellationPendingDialog'

const dialogs: Readonly<Record<number, (refusal: ApiError, page: AbortSignal) => Promise<void>>> = {
  1113: showBanNotice,
  1114: showCancellationPendingDialog,
}

/** Says why the login has failed, in a dialog when the account is refused. `page` is the signal of the login page. */
export function showLoginFailure(error: unknown, failureText: string, page: AbortSignal): LoginEnd {
  log.error('登录失败: ', error)
  const refusal = error instanceof Error && error.cause instanceof ApiError ? error.cause : error
  const dialog = refusal instanceof ApiError && dialogs[refusal.code]
  if (dialog) {
    void dialog(refusal, page)
    return 'refused'
  }
  const unanswered = error instanceof TransportError
  showToast(unanswered ? transportFailure(error) : whyFailed(refusal, failureText), 3000)
  return unanswered ? 'unanswered' : 'failed'
}

/** What the user reads when a login got no answer. The service hasn't refused it: the SMS code may have been right. */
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
