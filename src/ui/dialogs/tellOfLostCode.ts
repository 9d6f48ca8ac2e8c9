import { guarded } from '~/core/guarded'
import { versionOnServer } from '~/core/versionOnServer'
import { platform } from '~/platform/current'
import { showToast } from '../feedback/toast'
import { showConfirmDialog } from './showConfirmDialog'

let lostInARow = 0
export const codeHasCome = () => {
  lostInARow = 0
}

/** Whether the user has refused a new start for code that the app loads by itself. */
let isMissed = false
export const offerRestartAgain = () => {
  isMissed = false
}

/**
 * Tells the user that a piece of the app could not be fetched. Where only a new start helps, it is offered, and never
 * made: a call, an upload or a payment may be under way. `byItself` stands for code that the app loads again and again
 * by itself; of its failures the user hears only that offer, and once.
 */
export const tellOfLostCode = guarded(async ({ byItself = false } = {}): Promise<void> => {
  if (byItself && isMissed) return
  const version = await versionOnServer()
  if (version) lostInARow++
  // Most browsers remember that a file has failed until the page is loaded anew.
  const isKept = version === 'same' && (byItself || lostInARow > 1)
  if (version !== 'other' && !isKept) {
    if (!byItself) showToast('网络连接失败，请检查网络')
    return
  }
  const why = version === 'other' ? '有新版本' : '加载失败'
  const restarts = await showConfirmDialog(`${why}，重新启动后即可使用`, {
    confirmText: '重新启动',
    cancelText: '稍后',
  })
  if (restarts) platform.restart()
  else if (byItself) isMissed = true
})
