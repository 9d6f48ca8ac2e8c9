import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'

/** Why a story cannot be shown. */
export function storyLoadErrorText(error: unknown): string {
  if (error instanceof ApiError && error.message) return error.text
  return error instanceof TransportError ? '网络异常，请稍后重试' : '加载音频信息失败'
}

/** Why a story cannot be heard. */
function storyPlayErrorText(error: unknown): string {
  if (error instanceof ApiError && error.message) return error.text
  if (error instanceof TransportError) return '播放初始化失败，请稍后重试'
  log.error('[StoryPlayer] 播放失败详细错误: ', error)
  // What the browser says about a file is for the log.
  const reason = error instanceof Error && /\p{Script=Han}/u.test(error.message) ? `: ${error.message}` : ''
  return `音频播放失败${reason}`
}

export const tellPlayFailure = (error: unknown) => showToast(storyPlayErrorText(error))
