import { guardedPerPage } from '~/core/guarded'
import { mayEnterSpace } from '~/social/intimacy/mayEnterSpace'
import { loadIntimacy } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { codeOf } from '~/ui/dialogs/codeOf'
import { layers } from '~/ui/layers'

/**
 * Asks the service how close the two are. The answer isn't kept: a message may bring them closer. Whoever has gone on to
 * another page meanwhile, or taken a call, wants nothing to open there.
 */
async function askForIntimacy(friendId: number, signal: AbortSignal) {
  const { page } = layers.state
  const info = await loadIntimacy({ friendId }, { signal })
  signal.throwIfAborted()
  if (page !== layers.state.page) throw new DOMException('The user has gone on', 'AbortError')
  return info
}

/** Opens the place that two friends share, on the given tab, once they are close enough. */
export const openFriendSpace = guardedPerPage(async (signal, friendId: number, tab: string = '') => {
  if (!friendId) return
  const { cpInfo } = await askForIntimacy(friendId, signal)
  if (mayEnterSpace(cpInfo)) await showIntimacyDetailSheet(friendId, tab, cpInfo.intimateLevel)
})

/** Shows how close the two are, and what each level gives them. */
export const openIntimacyLevel = guardedPerPage(async (signal, friendId: number) => {
  if (!friendId) return
  const info = await askForIntimacy(friendId, signal)
  const code = await codeOf(import('~/social/intimacy/IntimacyLevelDialog'))
  await code?.openIntimacyLevelDialog(info, () => void openFriendSpace(signal, friendId), signal)
})
