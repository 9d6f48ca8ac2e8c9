import { guardedPerPage } from '~/core/guarded'
import { mayEnterSpace } from '~/social/intimacy/mayEnterSpace'
import { loadIntimacy } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { codeOf } from '~/ui/dialogs/codeOf'
import { tellWhileSlow } from '~/ui/feedback/tellWhileSlow'
import { whileHere } from '~/ui/whileHere'

/** Asks the service how close the two are. The answer isn't kept: a message may bring them closer. */
const askForIntimacy = (friendId: number, page: AbortSignal) =>
  whileHere(page, (signal) => tellWhileSlow(loadIntimacy({ friendId }, { signal }), signal))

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
