import { log } from '~/core/log'
import { showToast } from './toast'

const unknownFailure = '操作失败，请稍后重试'

/** What to tell the user about a failure. */
export function errorToMessage(error: unknown): string {
  if (!(error instanceof Error)) return unknownFailure
  if (error.name === 'ApiError') return error.message
  if (error.name === 'TransportError' || /failed to fetch|networkerror/i.test(error.message)) {
    return '网络连接失败，请检查网络设置'
  }
  if (error.name === 'TimeoutError') return '请求超时，请稍后重试'
  if (error.name === 'SyntaxError') return '数据解析失败'
  // Errors that the app raises for the user are plain ones in the user's language; the rest is for the log.
  if (error.name === 'Error' && /\p{Script=Han}/u.test(error.message)) return error.message
  return unknownFailure
}

export function showErrorToast(error: unknown): void {
  const message = errorToMessage(error)
  log.error(`错误处理: ${message}`, error)
  showToast(message, 3000)
}
