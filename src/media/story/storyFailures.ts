import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'

/** Tells the user why a story can't be loaded. */
export function storyLoadErrorText(error: unknown): string {
  if (error instanceof ApiError && error.reason) return error.reason
  return error instanceof TransportError ? '网络异常，请稍后重试' : '加载音频信息失败'
}

/** Tells the user why a story can't be played. */
function storyPlayErrorText(error: unknown): string {
  if (error instanceof ApiError && error.reason) return error.reason
  if (error instanceof TransportError) return '播放初始化失败，请稍后重试'
  log.error('[StoryPlayer] 播放失败详细错误: ', error)
  // Only Chinese messages are for users; those of the browser are logged.
  const reason = error instanceof Error && /\p{Script=Han}/u.test(error.message) ? `: ${error.message}` : ''
  return `音频播放失败${reason}`
}

export const tellPlayFailure = (error: unknown) => showToast(storyPlayErrorText(error))
