import { platform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'

/** Whether the browser can connect two people. If it can't, the user is told so. */
export function canCall(): boolean {
  if (!platform.canCall) showToast('此浏览器不支持通话，请换一个浏览器')
  return platform.canCall
}
