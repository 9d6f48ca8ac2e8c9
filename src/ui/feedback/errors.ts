import { isFetchFailure } from '~/core/isFetchFailure'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { isJustTold, isRequestFailure, isTold, markAsTold, remember } from '~/net/toldFailures'
import { log } from '~/platform/log'
import { showToast } from './toast'

const unknownFailure = '操作失败，请稍后重试'

/**
 * Why something has failed: in the service's own words, else in the app's. `own` are those of the page: "保存失败: "
 * stands before each reason, "提交失败，请稍后重试" in the place of a reason that the service hasn't given.
 */
export function errorToMessage(error: unknown, own = ''): string {
  if (own && !/[:：]\s*$/.test(own)) return (error instanceof ApiError && error.reason) || own
  return own + reasonOf(error)
}

function reasonOf(error: unknown): string {
  if (isRequestFailure(error)) return error.message || unknownFailure
  if (!(error instanceof Error)) return unknownFailure
  if (isFetchFailure(error)) return '网络连接失败，请检查网络设置'
  if (error.name === 'TimeoutError') return '请求超时，请稍后重试'
  if (error.name === 'SyntaxError') return '数据解析失败'
  // The app's own errors for the user are plain errors in Chinese. All others are for the log.
  if (error.name === 'Error' && /\p{Script=Han}/u.test(error.message)) return error.message
  return unknownFailure
}

/** The same for a user who may know of the failure already, from the request itself: then the text is empty. */
export const whyFailed = (error: unknown, own?: string): string =>
  isTold(error) ? '' : errorToMessage(error, own)

/**
 * Tells the user why something has failed, unless they know already. What was to be changed is told of wherever they are
 * by then: they take it for done. What was only to be shown on a page matters to nobody once `page` has aborted.
 *
 *     await save().catch((error) => tellFailure(error, '保存失败: '))
 *     await load().catch((error) => tellFailure(error, '加载失败: ', signal))
 */
export function tellFailure(error: unknown, own?: string, page?: AbortSignal): void {
  const text = whyFailed(error, own)
  log.error(`错误处理: ${text}`, error)
  if (!text || page?.aborted) return
  if (error instanceof TransportError) {
    // A lost connection fails many requests at once, and the user reads the text once.
    if (!own && isJustTold(error)) return
    remember(error)
  }
  showToast(text, 3000)
  if (isRequestFailure(error)) markAsTold(error)
}
