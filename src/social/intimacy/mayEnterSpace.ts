import { showToast } from '~/ui/feedback/toast'
import type { CpInfo } from './PrivateIntimateInfo'

/** The place that two friends share opens at a level that the service names; before that the user is told so. */
export function mayEnterSpace({ intimateLevel, openLevel }: CpInfo): boolean {
  if (intimateLevel >= openLevel) return true
  showToast(`亲密等级${openLevel}级后自动开通好友空间`)
  return false
}
