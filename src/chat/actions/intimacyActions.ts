import { guardedPerPage } from '~/core/guarded'
import { mayEnterSpace } from '~/social/intimacy/mayEnterSpace'
import { loadIntimacy } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { codeOf } from '~/ui/dialogs/codeOf'

/**
 * Asks the service how close the two are. The answer isn't kept: a message may bring them closer. A second tap
 * meanwhile does nothing.
 */
const askForIntimacy = guardedPerPage(async (signal, friendId: number) => {
  if (!friendId) return
  const info = await loadIntimacy({ friendId }, { signal })
  signal.throwIfAborted()
  return info
})

/** Opens the place that two friends share, on the given tab, once they are close enough. */
export async function openFriendSpace(friendId: number, signal: AbortSignal, tab = ''): Promise<void> {
  const info = await askForIntimacy(signal, friendId)
  if (info && mayEnterSpace(info.cpInfo))
    await showIntimacyDetailSheet(friendId, tab, info.cpInfo.intimateLevel)
}

/** Shows how close the two are, and what each level gives them. */
export async function openIntimacyLevel(friendId: number, signal: AbortSignal): Promise<void> {
  const info = await askForIntimacy(signal, friendId)
  if (!info) return
  const code = await codeOf(import('~/social/intimacy/IntimacyLevelDialog'))
  await code?.openIntimacyLevelDialog(info, () => void openFriendSpace(friendId, signal), signal)
}
