import { TransportError } from '~/net/TransportError'
import { errorToMessage, tellFailure } from '~/ui/feedback/errors'

/** Tells the user why a story can't be loaded. */
export const storyLoadErrorText = (error: unknown): string =>
  errorToMessage(error, error instanceof TransportError ? '网络异常，请稍后重试' : '加载音频信息失败')

/** Tells the user why a story can't be played. */
export const tellPlayFailure = (error: unknown): void => tellFailure(error, notPlayed(error))

function notPlayed(error: unknown): string {
  if (error instanceof TransportError) return '播放初始化失败，请稍后重试'
  // Only Chinese messages are for users; those of the browser are logged.
  const reason = error instanceof Error && /\p{Script=Han}/u.test(error.message) ? `: ${error.message}` : ''
  return `音频播放失败${reason}`
}
