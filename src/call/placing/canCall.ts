import { platform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'

/** Some browsers come without what connects people; whoever has one is told so. */
export function canCall(): boolean {
  if (!platform.canCall) showToast('此浏览器不支持通话，请换一个')
  return platform.canCall
}
