import { isFetchFailure } from '~/core/isFetchFailure'
import { ApiError } from '~/net/ApiError'
import { isErrorToastHandled } from '~/net/errorToast'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { showToast } from './toast'

const unknownFailure = '操作失败，请稍后重试'

/** The words that tell the user about a failure. */
export function errorToMessage(error: unknown): string {
  if (error instanceof ApiError) return error.message
  if (error instanceof TransportError) return error.message || unknownFailure
  if (!(error instanceof Error)) return unknownFailure
  if (isFetchFailure(error)) return '网络连接失败，请检查网络设置'
  if (error.name === 'TimeoutError') return '请求超时，请稍后重试'
  if (error.name === 'SyntaxError') return '数据解析失败'
  // The app's own errors for the user are plain errors in Chinese. All others are for the log.
  if (error.name === 'Error' && /\p{Script=Han}/u.test(error.message)) return error.message
  return unknownFailure
}

/**
 * Why the service has refused something, in its own words; `otherwise` after any other failure. Empty if the user has
 * been told already.
 */
export function refusalText(error: unknown, otherwise: string): string {
  if (isErrorToastHandled(error)) return ''
  return (error instanceof ApiError && error.reason) || otherwise
}

/** Tells the user about a failure, unless the request that failed has done so. */
export function showErrorToast(error: unknown): void {
  const message = errorToMessage(error)
  log.error(`错误处理: ${message}`, error)
  if (!isErrorToastHandled(error)) showToast(message, 3000)
}
