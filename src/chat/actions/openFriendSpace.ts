import { log } from '~/platform/log'
import { loadIntimacy } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { showToast } from '~/ui/feedback/toast'

/** The place that two friends share, from the intimacy level on that the service names. */
export async function openFriendSpace(friendId: number, signal: AbortSignal, text = ''): Promise<void> {
  if (!friendId) return
  try {
    const { cpInfo } = await loadIntimacy({ friendId }, { signal })
    signal.throwIfAborted()
    if (cpInfo.intimateLevel < cpInfo.openLevel) showToast(`亲密等级${cpInfo.openLevel}级后自动开通好友空间`)
    else await showIntimacyDetailSheet(friendId, text)
  } catch (error) {
    if (!signal.aborted) log.error('查询亲密度特权失败: ', error)
  }
}
