import { guarded } from '~/core/guarded'
import { log } from '~/platform/log'
import { mayEnterSpace } from '~/social/intimacy/mayEnterSpace'
import { loadIntimacy, type PrivateIntimateInfo } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { codeOf } from '~/ui/dialogs/codeOf'

/** The place that two friends share, once they are close enough; on one of its tabs, if it is named. */
export const openFriendSpace = guarded((friendId: number, signal: AbortSignal, tab?: string) =>
  withIntimacy(friendId, signal, async ({ cpInfo }) => {
    if (mayEnterSpace(cpInfo)) await showIntimacyDetailSheet(friendId, tab ?? '', cpInfo.intimateLevel)
  }),
)

/** How close the two are, and what each level gives them. */
export const openIntimacyLevel = guarded((friendId: number, signal: AbortSignal) =>
  withIntimacy(friendId, signal, async (info) => {
    const code = await codeOf(import('~/social/intimacy/IntimacyLevelDialog'))
    await code?.openIntimacyLevelDialog(info, () => void openFriendSpace(friendId, signal), signal)
  }),
)

/** Asks anew each time: a message may have brought the two closer. */
async function withIntimacy(
  friendId: number,
  signal: AbortSignal,
  show: (info: PrivateIntimateInfo) => Promise<void>,
): Promise<void> {
  if (!friendId) return
  try {
    const info = await loadIntimacy({ friendId }, { signal })
    signal.throwIfAborted()
    await show(info)
  } catch (error) {
    if (!signal.aborted) log.error('查询亲密度特权失败: ', error)
  }
}
