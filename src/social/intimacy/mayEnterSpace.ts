import { showToast } from '~/ui/feedback/toast'
import type { CpInfo } from './PrivateIntimateInfo'

/** Whether two friends are close enough for a space of their own. If not, tells the user which level they need. */
export function mayEnterSpace({ intimateLevel, openLevel }: CpInfo): boolean {
  if (intimateLevel >= openLevel) return true
  showToast(`亲密等级${openLevel}级后自动开通好友空间`)
  return false
}
