import { guarded } from '~/core/guarded'
import { showErrorToastOnce } from '~/net/errorToast'
import { log } from '~/platform/log'
import { mayEnterSpace } from '~/social/intimacy/mayEnterSpace'
import { loadIntimacy, type PrivateIntimateInfo } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { codeOf } from '~/ui/dialogs/codeOf'

/** Opens the place that two friends share, on the given tab, once they are close enough. */
export const openFriendSpace = guarded((friendId: number, signal: AbortSignal, tab?: string) =>
  withIntimacy(friendId, signal, async ({ cpInfo }) => {
    if (mayEnterSpace(cpInfo)) await showIntimacyDetailSheet(friendId, tab ?? '', cpInfo.intimateLevel)
  }),
)

/** Shows how close the two are, and what each level gives them. */
export const openIntimacyLevel = guarded((friendId: number, signal: AbortSignal) =>
  withIntimacy(friendId, signal, async (info) => {
    const code = await codeOf(import('~/social/intimacy/IntimacyLevelDialog'))
    await code?.openIntimacyLevelDialog(info, () => void openFriendSpace(friendId, signal), signal)
  }),
)

/**
 * Asks the service for the intimacy of the two and hands it on. The answer isn't kept: a message may bring the two
 * closer.
 */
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
    if (signal.aborted) return
    log.error('查询亲密度特权失败: ', error)
    showErrorToastOnce(error)
  }
}
