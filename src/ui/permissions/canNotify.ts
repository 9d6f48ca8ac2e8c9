import { platform } from '~/platform/current'
import { showToast } from '../feedback/toast'

/** Whether the user can allow notifications. If not, tells them why, since no setting would help. */
export function canNotify(): boolean {
  if (!platform.canNotify) showToast('此浏览器不支持通知')
  return platform.canNotify
}
