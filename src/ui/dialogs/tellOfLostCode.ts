import { guarded } from '~/core/guarded'
import { versionOnServer } from '~/core/versionOnServer'
import { platform } from '~/platform/current'
import { showToast } from '../feedback/toast'
import { showConfirmDialog } from './showConfirmDialog'

let lostInARow = 0
export const codeHasCome = () => {
  lostInARow = 0
}

/**
 * A piece of the app could not be fetched. Where only a new start helps it is offered, and never made: a call, an upload
 * or a payment may be under way.
 */
export const tellOfLostCode = guarded(async (): Promise<void> => {
  const version = await versionOnServer()
  if (version) lostInARow++
  // Some browsers keep the failure of a file until the page is loaded anew.
  const isKept = version === 'same' && lostInARow > 1
  if (version !== 'other' && !isKept) return showToast('网络连接失败，请检查网络')
  const why = version === 'other' ? '有新版本' : '加载失败'
  const restarts = await showConfirmDialog(`${why}，重新启动后即可使用`, {
    confirmText: '重新启动',
    cancelText: '稍后',
  })
  if (restarts) platform.restart()
})
